import { inject, Injectable, signal } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { SharedRun } from '@core/server/shared-run';
import { CartDataService } from '@data/shop/cart-data.service';

/** The number of items in the cart, the same in the header of every living screen. */
@Injectable({ providedIn: 'root' })
export class CartCount {
  private readonly odoo = inject(OdooProvider);
  private readonly cart = inject(CartDataService);

  private readonly items = signal(-1);
  readonly value = this.items.asReadonly();
  private readonly reading = new SharedRun<void>();
  private session?: AbortSignal;

  /** Keeps the number when the cart can't be read, but never another user's. */
  refresh(): Promise<void> {
    const { session } = this.odoo;
    if (session !== this.session) this.items.set(-1);
    this.session = session;
    return this.reading.join(session, async () => {
      try {
        const cart = await this.cart.getCartInfo();
        if (!session.aborted) this.items.set(this.cart.processCartInfo(cart));
      } catch (error) {
        console.error(error);
      }
    });
  }
}
