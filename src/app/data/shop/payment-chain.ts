import { computed, signal } from '@angular/core';
import { OdooError } from '@core/server/failures';
import type { OnepageConfirmationInfo, OnepageDataService } from './onepage-data.service';

const FORM_FIELDS = ['csrf_token', 'return_url', 'reference', 'amount', 'currency'];

export type PaymentServer = Omit<OnepageDataService, 'getOnepagePayment'>;

/** The fields that a browser would submit of the first form. It is parsed apart: nothing in it runs or loads. */
function formFieldsOf(html: string): URLSearchParams {
  const form = new DOMParser().parseFromString(html, 'text/html').querySelector('form');
  if (!form) throw new Error('The payment has no form.');
  const submitted = new FormData(form);
  const fields = new URLSearchParams();
  for (const name of FORM_FIELDS) {
    const value = submitted.get(name);
    if (typeof value !== 'string') throw new Error(`The payment form lacks "${name}".`);
    fields.set(name, value);
  }
  return fields;
}

/** What the person has chosen and seen. */
export interface Payment {
  methodId: number;
  /** The total that is shown: no other amount is paid. */
  total: number;
  /** Asked for when it is sent: it may be typed while the payment runs. */
  note(): string;
}

/** The server asks for another amount than the one shown, since the cart has changed. Nothing was paid. */
export class OtherAmount extends Error {}

/** The requests that pay one order. After a failure it can be run again, and never pays twice. */
export class PaymentChain {
  private readonly stage = signal<'open' | 'placed' | 'confirmed'>('open');
  /** The server has taken the payment: the way to pay can't change any more. */
  readonly isPlaced = computed(() => this.stage() !== 'open');
  readonly isConfirmed = computed(() => this.stage() === 'confirmed');
  /** A validation went out and the line failed: the server may have placed the order all the same. */
  private isInDoubt = false;

  constructor(
    readonly orderId: number,
    private readonly server: PaymentServer,
  ) {}

  /** Rejects with the failure of the step at which it stops. */
  async pay(payment: Payment): Promise<OnepageConfirmationInfo> {
    const confirmation = await this.placeAndConfirm(payment);
    this.stage.set('confirmed');
    const note = payment.note();
    if (note) this.server.setOnepageObservation({ note, order_id: this.orderId }).catch(console.error);
    return confirmation;
  }

  private async placeAndConfirm(payment: Payment): Promise<OnepageConfirmationInfo> {
    const wasInDoubt = this.isInDoubt;
    try {
      if (!this.isPlaced()) await this.place(payment);
    } catch (failure) {
      if (!wasInDoubt) throw failure;
      // Whatever the server says to a payment of what it has placed already: its last order tells.
      const confirmation = await this.server.setOnepagePaymentConfirmation().catch((unread: unknown) => {
        throw unread instanceof OdooError ? failure : unread;
      });
      if (confirmation.order?.[0]?.id !== this.orderId) throw failure;
      return confirmation;
    }
    return this.server.setOnepagePaymentConfirmation();
  }

  /** Every way to pay goes through the feedback of a transfer. */
  private async place({ methodId, total }: Payment): Promise<void> {
    const fields = formFieldsOf(await this.server.setOnepagePaymentPay(methodId, { tx_type: 'form' }));
    if (Number(fields.get('amount')).toFixed(2) !== total.toFixed(2)) throw new OtherAmount();
    await this.server.sendPaymentFeedback(fields);
    await this.server.validatePayment().catch((failure: unknown) => {
      this.isInDoubt ||= !(failure instanceof OdooError);
      throw failure;
    });
    this.stage.set('placed');
  }
}
