/*
 * Collects a name, an email address and a phone number for each chosen seat and sends them as one
 * registration. A tap on the button checks the fields, asks whether sending is all right,
 * registers, and opens the checkout if the reply calls for it. The `Reservation` holds the entries
 * together with the state of the delivery and the server's reply, so a second try can go on from
 * where the first one failed. Only success closes the sheet.
 */
import { Component, ElementRef, inject, input, type OnInit, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { injectKeeping } from '@core/navigation/kept-forms';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Changes } from '@core/server/changes';
import { Drafts } from '@data/drafts';
import { EventsDataService } from '@data/events/events-data.service';
import { CheckoutService } from '@data/shop/checkout.service';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { CartCount } from '@ui/basics/header/cart-count';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { FormFieldInfoComponent } from '@ui/forms/form-field-info/form-field-info.component';
import { LeftUnsavedComponent } from '@ui/forms/form/left-unsaved.component';
import { showFirstHint } from '@ui/forms/form/nearest-form';
import { type ChosenTicket, isMissing, registrationFields, Reservation, seatsDraft } from './reservation';

/**
 * `as const` keeps each key as its literal, so a template can use it to reach the matching entry
 * of a seat.
 */
const FIELDS = [
  { key: 'name', label: 'EVENT_DIALOG_ASSIST_LABEL_NAME', icon: 'person-outline', keys: 'text', isRequired: true },
  { key: 'email', label: 'EVENT_DIALOG_ASSIST_LABEL_EMAIL', icon: 'mail-outline', keys: 'email', isRequired: true },
  { key: 'phone', label: 'EVENT_DIALOG_ASSIST_LABEL_PHONE', icon: 'call-outline', keys: 'tel', isRequired: false },
] as const;

/** Asks who takes each seat and registers them; what is to be paid leads on to the checkout. */
@Component({
  selector: 'app-asistentes-reservation-modal',
  imports: [FormFieldInfoComponent, IconComponent, LeftUnsavedComponent, SheetComponent, TranslatePipe],
  templateUrl: './asistentes-reservation-modal.page.html',
  styleUrls: ['../../../../theme/erp/page-edit.css', './reservation-sheet.css'],
  styles: `
    left-unsaved {
      margin: 0 var(--vq-space-4) var(--vq-space-4);
    }
    fieldset {
      display: grid;
      gap: var(--vq-space-2);
      min-width: 0;
      margin: var(--vq-space-3) 0 0;
      padding: var(--vq-space-2);
      border: 0;
      border-radius: var(--vq-radius-l);
      background: var(--vq-fill);
      --field-bg: var(--content-bg);
    }
    small b {
      color: var(--ion-color-danger-shade);
    }
  `,
})
export class AsistentesReservationModalPage implements OnInit {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly events = inject(EventsDataService);
  private readonly changes = inject(Changes);
  private readonly drafts = inject(Drafts);
  private readonly checkout = inject(CheckoutService);
  private readonly cartCount = inject(CartCount);
  private readonly loading = inject(LoadingService);
  private readonly question = inject(ConfirmService);
  private readonly navigator = inject(NavigatorService);
  private readonly translate = injectTranslate();

  readonly data = input.required<readonly ChosenTicket[]>();
  readonly eventid = input.required<number>();

  protected readonly fields = FIELDS;
  protected readonly isMissing = isMissing;
  /** Each field that lacks something says so. */
  protected readonly isRefused = signal(false);
  /**
   * Inputs can't be read while fields are set up, so an empty reservation stands here until
   * `ngOnInit`.
   */
  protected reservation = new Reservation([]);
  /**
   * The key joins the event with each ticket and its quantity: event 12 with two of ticket 3 and
   * one of ticket 5 gives `seats 12,3,2,5,1`. Entries kept for another choice of seats are thus
   * not put into this one.
   */
  protected readonly keeping = injectKeeping(
    () => this.reservation,
    (earlier) => (this.reservation = earlier),
    () => `seats ${[this.eventid(), ...this.data().flatMap(({ id, qty }) => [id, qty])]}`,
  );
  /** The sheet still takes taps while it slides away. */
  private isFinished = false;

  ngOnInit(): void {
    // The new reservation must be there before `open`, as the callback above may replace it with
    // an earlier one; the other order would overwrite what was put back.
    this.reservation = new Reservation(this.data());
    this.keeping.open();
  }

  protected onClick_Pay(): void {
    const { confirming, seats } = this.reservation;
    // `registrationFields` gives nothing when the seats can't be sent as they are. Setting the
    // flag from it on each tap also clears the hints once all is filled in.
    const fields = registrationFields(seats);
    this.isRefused.set(!fields);
    if (!fields) {
      // The dialog hands the focus back to where it was.
      showFirstHint(this.host);
      this.loading.showText(this.translate('EVENT_DIALOG_ASSIST_DIALOG_NEEDDATA'));
    } else if (!this.isFinished) void confirming.run(() => this.confirm(fields));
  }

  private async confirm(fields: ReadonlyMap<string, unknown>): Promise<void> {
    // A no ends here, before the request and outside the `try`, so the sheet stays open and the
    // cart isn't read again.
    if (!(await this.question.maySend(this.reservation.delivery))) return;
    try {
      // Registering and opening the checkout both lie within this wait, so a failure of either
      // lands in the `catch` and leaves the sheet open for another try.
      const { checkout } = await this.loading.during(this.reserve(fields));
      // This is set before the sheet begins to close, so a tap during the slide can't start a
      // second registration.
      this.isFinished = true;
      closeSheet(this.host, false);
      if (!checkout) this.loading.showText(this.translate('ONEPAGE_PAYMENT_DIALOG_CHECKOUT_FREE'));
    } catch (failure) {
      this.loading.showError(failure);
      // When it isn't known whether the server took the registration, the event is reported as
      // changed, so that those who listen can find out what holds now.
      if (this.reservation.delivery.isInDoubt) this.changes.tell('event.event', this.eventid());
    } finally {
      // Seats to be paid lie there, also where no answer has told of them.
      void this.cartCount.refresh();
    }
  }

  private async reserve(fields: ReadonlyMap<string, unknown>): Promise<{ checkout?: boolean }> {
    // This is taken before anything is awaited, so it refers to the place where the user confirmed
    // and not to one reached while the request ran.
    const isStillHere = this.navigator.here();
    // A reply from an earlier try is used again. If the registration went through but the checkout
    // failed to open, the next tap goes straight to the checkout and books no seats twice.
    const reply = this.reservation.registered() ?? (await this.register(fields));
    if (reply.checkout) await this.checkout.open(isStillHere);
    return reply;
  }

  private async register(fields: ReadonlyMap<string, unknown>): Promise<{ checkout?: boolean }> {
    const reply = await this.reservation.delivery.of(this.events.eventsRegistration(this.eventid(), fields));
    // The reply is stored as soon as it is there, before the checkout can fail. The draft of the
    // seats is dropped only now, so a failed registration leaves it in place.
    this.reservation.registered.set(reply);
    this.drafts.forget(seatsDraft(this.eventid()));
    return reply;
  }
}
