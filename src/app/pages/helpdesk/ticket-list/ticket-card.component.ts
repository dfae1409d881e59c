import { Component, computed, input, output } from '@angular/core';
import { type TicketRow, ticketTitle } from '@data/helpdesk/helpdesk.models';
import { ticketTone } from '@data/helpdesk/ticket-workflow';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';

/** A ticket in a list. */
@Component({
  selector: 'ticket-card',
  imports: [CardButtonComponent, IconComponent],
  templateUrl: './ticket-card.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
  styles: 'img { flex: none; align-self: center; margin-inline: auto var(--vq-space-2); }',
})
export class TicketCardComponent {
  readonly ticket = input.required<TicketRow>();
  readonly view = output();
  readonly edit = output();

  protected readonly title = computed(() => ticketTitle(this.ticket()));
  protected readonly tone = computed(() => ticketTone(this.ticket().state));
}
