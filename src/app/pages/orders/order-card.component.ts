/*
 * Declares the inputs and outputs of a card for one order; it keeps no state and loads nothing, so
 * its parent supplies the data and handles both outputs.
 */
import { Component, input, output } from '@angular/core';
import type { OrderRow } from '@data/erp/orders.models';
import { TimeOrDayPipe } from '@ui/basics/filters/time-or-day.pipe';
import { CardAmountComponent } from '@ui/records/card/card-amount.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A quotation or an order in a list. */
@Component({
  selector: 'order-card',
  imports: [CardAmountComponent, CardButtonComponent, CardFactComponent, RecordCardComponent, TimeOrDayPipe],
  templateUrl: './order-card.component.html',
})
export class OrderCardComponent {
  readonly order = input.required<OrderRow>();
  /** The words and the colour of its state. */
  readonly status = input.required<string>();
  /**
   * Stays undefined where the parent gives none.
   */
  readonly tone = input<string>();
  /**
   * Neither output carries a value: the parent must know from its own binding which order is
   * meant.
   */
  readonly view = output();
  readonly edit = output();
}
