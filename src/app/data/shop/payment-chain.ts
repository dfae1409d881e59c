import { computed, signal } from '@angular/core';
import { goOnAfter, hasOutlived, HttpFailure, OdooError } from '@core/server/failures';
import type { OnepageConfirmationInfo, OnepageDataService, PaymentAcquirer } from './onepage-data.service';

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

/** The server has no last order to tell of, or doesn't tell it. */
const isAnswer = (failure: unknown) =>
  failure instanceof OdooError || (failure instanceof HttpFailure && failure.status === 404);

/** The server asks for another amount than the one shown, since the cart has changed. Nothing was paid. */
export class OtherAmount extends Error {}

/** The requests that pay one order. After a failure it can be run again, and never pays twice. */
export class PaymentChain {
  readonly method = signal<PaymentAcquirer | undefined>(undefined);
  /** May still be typed while the payment runs. */
  readonly note = signal('');
  /** The order is paid, and lacks its note. */
  readonly isNoteLost = signal(false);
  /** Ends when it is known whether the note has arrived. */
  noting?: Promise<unknown>;
  private readonly hasPlaced = signal(false);
  private readonly confirmed = signal<OnepageConfirmationInfo | undefined>(undefined);
  /** What the server has said of the order since it was paid. */
  readonly confirmation = this.confirmed.asReadonly();
  /** The server has taken the payment: the way to pay can't change any more. */
  readonly isPlaced = computed(() => this.hasPlaced() || !!this.confirmation());
  /** A validation went out: whatever came back, the server may have placed the order. */
  private isInDoubt = false;

  constructor(
    readonly orderId: number,
    private readonly server: PaymentServer,
  ) {}

  /** Pays the total that is shown, and no other. Rejects with the failure of the step at which it stops. */
  async pay(total: number): Promise<OnepageConfirmationInfo> {
    const confirmation = await this.placeAndConfirm(total);
    this.confirmed.set(confirmation);
    if (this.note()) this.sendNote();
    return confirmation;
  }

  /** Sets the note of the paid order, and can be repeated. Nothing waits for it. */
  sendNote(): void {
    this.isNoteLost.set(false);
    const sending = this.server.setOnepageObservation({ note: this.note(), order_id: this.orderId });
    this.noting = sending.catch((failure: unknown) => this.isNoteLost.set(!hasOutlived(failure)));
  }

  private async placeAndConfirm(total: number): Promise<OnepageConfirmationInfo> {
    try {
      if (!this.isPlaced()) await this.place(total);
    } catch (failure) {
      if (!this.isInDoubt) throw failure;
      goOnAfter(failure);
      // The server refuses to pay what it has placed already, in words of its own: its last order tells.
      const confirmation = await this.server.setOnepagePaymentConfirmation().catch((unread: unknown) => {
        throw isAnswer(unread) ? failure : unread;
      });
      if (confirmation.order?.[0]?.id !== this.orderId) throw failure;
      return confirmation;
    }
    return this.server.setOnepagePaymentConfirmation();
  }

  /** Every way to pay goes through the feedback of a transfer. */
  private async place(total: number): Promise<void> {
    const fields = formFieldsOf(await this.server.setOnepagePaymentPay(this.method()!.id, { tx_type: 'form' }));
    if (Number(fields.get('amount')).toFixed(2) !== total.toFixed(2)) throw new OtherAmount();
    await this.server.sendPaymentFeedback(fields);
    this.isInDoubt = true;
    await this.server.validatePayment();
    this.hasPlaced.set(true);
  }
}
