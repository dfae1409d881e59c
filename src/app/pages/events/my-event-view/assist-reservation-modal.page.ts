/*
 * Lists the tickets of an event that are still on sale, each with a stepper, and hands the wanted
 * quantities back to whoever opened the sheet. The quantities live in a draft named after the
 * event's id, not in the component, so the same event finds them again at the next opening. A step
 * writes them through choose, the template reads them through quantityOf, and the confirm button
 * turns them into chosen tickets, checks their sum against the event's limit and closes the sheet.
 */
import { Component, computed, ElementRef, inject, input, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { Drafts } from '@data/drafts';
import type { EventTicketOffer, SocialEvent } from '@data/events/events.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { StepperComponent } from '@ui/forms/stepper/stepper.component';
import { TicketPricePipe } from '@ui/social/events/event-filters';
import { chosenTickets, isOnSale, mostSeats, seatsDraft, type SeatsOf } from './reservation';

/** Asks how many seats of each ticket are wanted, which stays until they are reserved. Closes with those chosen, or false. */
@Component({
  selector: 'app-assist-reservation-modal',
  imports: [DateMultiFormatPipe, InfoBoxComponent, SheetComponent, StepperComponent, TicketPricePipe, TranslatePipe],
  template: `
    <app-sheet
      [title]="'EVENT_DIALOG_TICKET_TITLE' | translate"
      [cancelLabel]="'EVENT_DIALOG_TICKET_BTN1' | translate"
      [confirmLabel]="'EVENT_DIALOG_TICKET_BTN2' | translate"
      (confirm)="onClick_Pay()"
    >
      <div class="sheet-list">
        @for (ticket of tickets(); track ticket.id) {
          <section>
            <h3>{{ ticket.name }}</h3>
            <p>
              <b>{{ 'EVENT_DIALOG_TICKET_LABEL_REGISTEREND' | translate }}:</b>
              {{
                ticket.deadline
                  ? (ticket.deadline | dateMultiFormat: 'DD/MM/YYYY')
                  : ('EVENT_DIALOG_TICKET_LABEL_UNLIMITED' | translate)
              }}
            </p>
            <small>{{ 'EVENT_DIALOG_TICKET_LABEL_PRICE' | translate }}</small>
            <small>{{ 'EVENT_DIALOG_TICKET_LABEL_QUANTITY' | translate }}</small>
            <span class="price">{{ ticket.price | ticketPrice }}</span>
            <app-stepper
              [label]="ticket.name"
              [whenEmpty]="0"
              [value]="quantityOf(ticket)"
              (valueChange)="choose(ticket, $event)"
            />
          </section>
        } @empty {
          <app-info-box iconName="information-circle-outline" [msgText]="'COMUN_LABEL_NODATALIST' | translate" />
        }
      </div>
    </app-sheet>
  `,
  styleUrl: './reservation-sheet.css',
  styles: `
    section {
      display: grid;
      grid-template-columns: minmax(0, 1fr) auto;
      align-items: center;
    }
    h3,
    p {
      grid-column: 1 / 3;
    }
    p {
      margin-bottom: var(--vq-space-2);
      color: var(--vq-ink-soft);
      font: var(--vq-detail);
    }
    small {
      margin-bottom: var(--vq-space-1);
      color: var(--vq-ink-soft);
      font: var(--vq-label);
      font-weight: 700;
    }
    small + small {
      text-align: center;
    }
    .price {
      font: var(--vq-title);
    }
  `,
})
export class AssistReservationModalPage {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);

  private readonly drafts = inject(Drafts);

  /**
   * The caller may pass a whole event, but only its id, its tickets and its seat limit are read
   * here. The list of tickets may be empty or absent, and the sheet then shows its empty state.
   */
  readonly data = input.required<Pick<SocialEvent, 'id' | 'event_ticket_ids'> & SeatsOf>();

  protected readonly tickets = computed(() =>
    (this.data().event_ticket_ids || []).filter((ticket) => isOnSale(ticket)),
  );
  /** By the tickets' ids. */
  private readonly quantities = computed(() =>
    this.drafts.of(seatsDraft(this.data().id), () => signal<Readonly<Record<number, number | null>>>({})),
  );

  /**
   * The first call yields the draft's signal for this event, the second its record of quantities.
   * A ticket that was never touched, or whose stepper gave null, counts as 0.
   */
  protected quantityOf({ id }: EventTicketOffer): number {
    return this.quantities()()[id] ?? 0;
  }

  /**
   * Stores a new object instead of changing the old one, since a signal that gets the same
   * reference back tells nobody of the change.
   */
  protected choose({ id }: EventTicketOffer, qty: number | null): void {
    this.quantities().update((quantities) => ({ ...quantities, [id]: qty }));
  }

  protected onClick_Pay(): void {
    // The quantities are merged in as qty, after which chosenTickets cuts them to whole seats and
    // drops the zeros. It also checks the deadlines against the current day again, so a ticket
    // whose deadline has come since the list was computed falls out here.
    const chosen = chosenTickets(this.tickets().map((ticket) => ({ ...ticket, qty: this.quantityOf(ticket) })));
    const most = mostSeats(this.data());
    // The limit holds for all tickets together: with 60 seats, 40 of one and 20 of another pass,
    // while 40 and 21 do not. The sheet then stays open with its quantities, so they can be
    // lowered.
    if (chosen.reduce((sum, { qty }) => sum + qty, 0) > most) {
      return this.loading.showText(this.translate.instant('EVENT_DIALOG_TICKET_TOO_MANY', { most }));
    }
    // An empty array is truthy, so it is turned into false here. Otherwise the caller would go on
    // to ask for attendees when no seat was chosen.
    closeSheet(this.host, chosen.length > 0 && chosen);
  }
}
