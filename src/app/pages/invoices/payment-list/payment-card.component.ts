/*
 * Draws one payment as a card, with outputs for opening and for editing it. The card only reports
 * the press; the list page adds the payment's id and navigates. For drafts it puts together a more
 * telling name.
 */
import { Component, computed, input, output } from '@angular/core';
import { paymentStatus, paymentTone } from '@data/erp/labels';
import type { PaymentRow } from '@data/erp/payments.models';
import { amount } from '@ui/basics/filters/amount.pipe';
import { dateMultiFormat, DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { CardAmountComponent } from '@ui/records/card/card-amount.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A payment in a list. */
@Component({
  selector: 'payment-card',
  imports: [
    CardAmountComponent,
    CardButtonComponent,
    CardFactComponent,
    DateMultiFormatPipe,
    LabelPipe,
    RecordCardComponent,
  ],
  templateUrl: './payment-card.component.html',
})
export class PaymentCardComponent {
  /**
   * Both label functions are members so that the template can call them.
   */
  protected readonly paymentStatus = paymentStatus;
  readonly payment = input.required<PaymentRow>();
  readonly view = output();
  readonly edit = output();

  protected readonly tone = paymentTone;
  /** The server calls all drafts the same. */
  protected readonly named = computed(() => {
    // The amount is renamed to paid because the imported formatting function is called amount too.
    const { name, state, partner_id, payment_date, amount: paid } = this.payment();
    // Undefined means that the card has no name of its own to offer.
    if (state !== 'draft') return undefined;
    const day = dateMultiFormat(payment_date, 'DD/MM/YYYY');
    // Parts that are empty or false drop out, so a draft without a partner reads as name, day and
    // amount with single spaces between.
    return [name, partner_id && partner_id[1], day, amount(paid)].filter(Boolean).join(' ');
  });
}
