import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { Drafts } from '../drafts';

/** In the shop's replies a many-to-one is a list of one record. */
export interface CartProduct {
  id: number;
  website_price: number;
  product_tmpl_id: { id: number; name: string }[];
}

/** Something that comes with a line: included in its price, or paid on top. */
export interface CartOption {
  id: number;
  product_id: CartProduct[];
  price_total: number;
  is_include: boolean;
}

export interface CartLine {
  id: number;
  product_uom_qty: number;
  product_id: CartProduct[];
  price_total: number;
  option_line_ids: CartOption[];
}

export interface CartOrder {
  website_order_line: CartLine[] | false;
  amount_untaxed: number;
  amount_tax: number;
  amount_total: number;
}

/** The user's open order, alone in its list; an empty list without a cart. */
export interface CartInfo {
  website_sale_order: CartOrder[];
}

export interface CartUpdate {
  product_id: number;
  line_id: number;
  /** 0 removes the line. */
  set_qty: number;
}

/** The cart, which the server keeps: read it again after each change. */
@Injectable({ providedIn: 'root' })
export class CartDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly drafts = inject(Drafts);

  /** Waits for the changes that are on their way, or it would tell the cart as it was. */
  async getCartInfo(): Promise<CartInfo> {
    const changes = this.changes();
    if (changes.size) await Promise.allSettled(changes);
    return this.odoo.sendRequest('/app/cart_info', {});
  }

  setCartUpdate(update: CartUpdate): Promise<unknown> {
    return this.change('/shop/cart/update_json', update);
  }

  setCartClear(): Promise<unknown> {
    return this.change('/app/clear_cart', {});
  }

  /** The number of items, or -1 without an open order. */
  processCartInfo(cart: Partial<CartInfo> | null | undefined): number {
    const lines = cart?.website_sale_order?.[0]?.website_order_line;
    if (!lines) return -1;
    return Array.isArray(lines) ? lines.reduce((sum, line) => sum + (line.product_uom_qty || 0), 0) : 0;
  }

  private change(path: string, params: object): Promise<unknown> {
    const change = this.odoo.sendRequest(path, params);
    const changes = this.changes();
    changes.add(change);
    return change.finally(() => changes.delete(change));
  }

  /** Those of the present stay: the next user has a cart of their own. */
  private changes(): Set<Promise<unknown>> {
    return this.drafts.of('cart changes', () => new Set());
  }
}
