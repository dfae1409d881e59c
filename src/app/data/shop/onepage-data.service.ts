import { inject, Injectable } from '@angular/core';
import { type ServerErrorTrace, toOdooError } from '@core/server/failures';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Pair } from '@core/server/types';

/** A line of the order that is being paid; the first one of a reservation tells its stay. */
export interface PaymentLine {
  id: number;
  product_id: Pair;
  display_name: string;
  price_subtotal: number;
  req_date?: string | false;
  end_date?: string | false;
  nights?: number;
  adult_count?: number;
  child_count?: number;
  baby_count?: number;
  reservation_accommodation_ids?: { name: string; adults: number; children: number; babies: number }[];
}

export interface PaymentOrder {
  id: number;
  amount_untaxed: number;
  amount_tax: number;
  amount_total: number;
  amount_service_commission: number;
  website_order_line: PaymentLine[];
}

/** A way of paying. */
export interface PaymentAcquirer {
  id: number;
  name: string;
  button: string | false;
  /** "transfer" for a bank transfer. */
  provider: string;
  /** HTML for those who choose it. */
  pre_msg: string | false;
}

/** What the checkout shows; the order and the buyer are alone in their lists. */
export interface OnepagePaymentInfo {
  website_sale_order: PaymentOrder[];
  contact: { id: number; display_name: string; contact_address: string }[];
  /** The list of acquirers is the first element. */
  acquirers: [PaymentAcquirer[]];
  tokens: unknown[];
}

export interface ConfirmedOrder {
  id: number;
  product_id: Pair;
  cart_quantity: number;
  amount_untaxed: number;
  amount_tax: number;
  amount_service_commission: number;
  amount_total: number;
  payment_acquirer_id: Pair;
}

export interface OnepageConfirmationInfo {
  order: ConfirmedOrder[];
}

const paymentFields = {
  website_sale_order: [
    'amount_untaxed',
    'amount_tax',
    'amount_total',
    'amount_service_commission',
    { website_order_line: [] },
  ],
  contact: ['display_name', 'contact_address'],
  acquirers: ['name', 'button', 'provider', 'pre_msg'],
  tokens: ['name', 'button'],
};

/** The checkout of the open order. */
@Injectable({ providedIn: 'root' })
export class OnepageDataService {
  private readonly odoo = inject(OdooProvider);

  getOnepagePayment(): Promise<OnepagePaymentInfo> {
    const fields = encodeURIComponent(JSON.stringify(paymentFields));
    return this.get(`/app/shop/payment?fields=${fields}`);
  }

  /** The acquirer's payment form as HTML. */
  setOnepagePaymentPay(acquirerId: number, params: { tx_type: 'form' }): Promise<string> {
    return this.odoo.sendRequest(`/shop/payment/transaction/${acquirerId}`, params);
  }

  /** Hands the fields of that form back to the server. */
  sendPaymentFeedback(fields: URLSearchParams): Promise<unknown> {
    return this.odoo.sendRequestNormal('/app/payment/transfer/feedback', fields);
  }

  /** Turns the cart into an order. */
  validatePayment(): Promise<unknown> {
    return this.get('/app/shop/payment/validate');
  }

  setOnepagePaymentConfirmation(): Promise<OnepageConfirmationInfo> {
    return this.get('/app/shop/confirmation');
  }

  /** Stores the buyer's note on the order. */
  setOnepageObservation(params: { note: string; order_id: number }): Promise<unknown> {
    return this.odoo.sendRequest('/app/shop/order/observation', params);
  }

  /** A GET tells a refusal only in its reply. */
  private async get<T>(path: string): Promise<T> {
    const reply = await this.odoo.sendRequestGetNormal<T & { error?: ServerErrorTrace }>(path);
    if (reply?.error) throw toOdooError(reply.error);
    return reply;
  }
}
