/*
 * Shows one ticket and reports two kinds of tap, which the list answers by opening or editing the
 * record.
 */
import { Component, computed, input, output } from '@angular/core';
import { type TicketRow, ticketTitle } from '@data/helpdesk/helpdesk.models';
import { ticketTone } from '@data/helpdesk/ticket-workflow';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A ticket in a list. */
@Component({
  selector: 'ticket-card',
  imports: [CardButtonComponent, CardFactComponent, RecordCardComponent],
  templateUrl: './ticket-card.component.html',
  styles: `
    /* the priority stands at the end of the same line */
    card-fact {
      flex-basis: auto;
    }
    img {
      flex: none;
      align-self: center;
      margin-inline-start: auto;
    }
  `,
})
export class TicketCardComponent {
  readonly ticket = input.required<TicketRow>();
  /**
   * Without a value, like `edit`: the list knows the ticket's id from the row it passed in.
   */
  readonly view = output();
  readonly edit = output();

  /**
   * Worked out again only when the list passes in another ticket object.
   */
  protected readonly title = computed(() => ticketTitle(this.ticket()));
  /**
   * Depends on the ticket's `state`, not on its stage, so the rows have to be read with that
   * field.
   */
  protected readonly tone = computed(() => ticketTone(this.ticket().state));
}
