import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { paymentTone } from '@data/erp/labels';
import type { PaymentRow } from '@data/erp/payments.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { PaymentStatusPipe } from '@ui/basics/filters/erp-filters';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** A payment in a list. */
@Component({
  selector: 'payment-card',
  imports: [AmountPipe, DateMultiFormatPipe, IconComponent, PaymentStatusPipe, TranslatePipe],
  templateUrl: './payment-card.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class PaymentCardComponent {
  readonly payment = input.required<PaymentRow>();
  readonly view = output();
  readonly edit = output();

  protected readonly tone = paymentTone;
}
