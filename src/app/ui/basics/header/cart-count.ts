import { inject, Injectable, signal } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { SharedRun } from '@core/server/shared-run';
import { onSignIn } from '@core/session/on-sign-in';
import { Newest } from '@core/tools/newest';
import { CartDataService, type CartInfo } from '@data/shop/cart-data.service';

/** The number of items in the cart that was read last, the same in the header of every living screen. */
@Injectable({ providedIn: 'root' })
export class CartCount {
  private readonly odoo = inject(OdooProvider);
  private readonly cart = inject(CartDataService);

  private readonly items = signal(-1);
  readonly value = this.items.asReadonly();
  private readonly reading = new SharedRun<void>();
  private readonly reads = new Newest();
  private session?: AbortSignal;
  private hasFailed = false;

  constructor() {
    onSignIn(() => {
      if (this.hasFailed) void this.refresh();
    });
  }

  /** Keeps the number when the cart can't be read, but never another user's. */
  refresh(): Promise<void> {
    const { session } = this.odoo;
    if (session !== this.session) this.items.set(-1);
    this.session = session;
    this.hasFailed = false;
    return this.reading.join(session, async () => {
      try {
        await this.read();
      } catch (error) {
        console.error(error);
        this.hasFailed = true;
      }
    });
  }

  /** Reads the cart for a screen that shows it; the number follows. */
  async read(): Promise<CartInfo> {
    const isNewest = this.reads.start();
    const cart = await this.cart.getCartInfo();
    if (isNewest()) this.items.set(this.cart.processCartInfo(cart));
    return cart;
  }
}
