/*
 * Checks that the unfinished work of one user doesn't hold up the next, with a clear request and a
 * payment that never end.
 */
import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
import { expect, it } from 'vitest';
import { fakeServer, result } from '../../../testing/fake-server';
import { CartDataService } from './cart-data.service';
import { CheckoutService } from './checkout.service';

it('keeps nobody from their cart or from paying it while the one before them still waits for an answer', async () => {
  const never = new Promise<never>(() => undefined);
  fakeServer(({ url }) => (url.endsWith('/clear_cart') ? never : result({ uid: 7 })));
  const [odoo, cart, checkout] = [OdooProvider, CartDataService, CheckoutService].map((service) =>
    TestBed.inject<unknown>(service),
  ) as [OdooProvider, CartDataService, CheckoutService];
  await odoo.login('ana', 'ana');
  // Not awaited, as it would never return.
  void cart.setCartClear();
  void checkout.paying.run(() => never);
  await odoo.login('luis', 'luis');
  // Would hang until the test times out if it still waited for the first user's change.
  await cart.getCartInfo();
  expect(checkout.paying.busy()).toBe(false);
});
