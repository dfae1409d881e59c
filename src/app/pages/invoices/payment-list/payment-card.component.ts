import { Component, input, output } from '@angular/core';
import { paymentStatus, paymentTone } from '@data/erp/labels';
import type { PaymentRow } from '@data/erp/payments.models';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';

/** A payment in a list. */
@Component({
  selector: 'payment-card',
  imports: [AmountPipe, CardButtonComponent, CardFactComponent, DateMultiFormatPipe, IconComponent, LabelPipe],
  templateUrl: './payment-card.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class PaymentCardComponent {
  protected readonly paymentStatus = paymentStatus;
  readonly payment = input.required<PaymentRow>();
  readonly view = output();
  readonly edit = output();

  protected readonly tone = paymentTone;
}
