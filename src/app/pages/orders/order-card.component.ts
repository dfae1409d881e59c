import { Component, input, output } from '@angular/core';
import type { OrderRow } from '@data/erp/orders.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { TimeOrDayPipe } from '@ui/basics/filters/time-or-day.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';

/** A quotation or an order in a list. */
@Component({
  selector: 'order-card',
  imports: [AmountPipe, CardButtonComponent, CardFactComponent, IconComponent, TimeOrDayPipe],
  templateUrl: './order-card.component.html',
  styleUrl: '../../../theme/erp/page-list.css',
})
export class OrderCardComponent {
  readonly order = input.required<OrderRow>();
  /** The words and the colour of its state. */
  readonly status = input.required<string>();
  readonly tone = input<string>();
  readonly view = output();
  readonly edit = output();
}
