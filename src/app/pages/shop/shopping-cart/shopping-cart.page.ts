/*
 * Shows the cart and lets the user edit or remove lines, clear it or go on to the checkout.
 * Nothing is calculated or patched locally: each action ends in a request, and the displayed
 * order, lines and totals derive from the one Loadable that loadCart renews. Requests made here go
 * through one action runner, whose busy state locks the page together with a running payment.
 */
import { Component, computed, inject } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { onChange, onShowing } from '@core/navigation/page-life';
import { goOnAfter } from '@core/server/failures';
import { Loadable } from '@core/tools/loadable';
import { CartDataService, type CartInfo, type CartLine, type CartOrder } from '@data/shop/cart-data.service';
import { productName, withQuantity } from '@data/shop/cart-lines';
import { CheckoutService } from '@data/shop/checkout.service';
import { IonContent } from '@ionic/angular/ion-content';
import { type Action, injectActionRunner } from '@ui/basics/actions/action-runner';
import { CartCount } from '@ui/basics/header/cart-count';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { type SumRow, SumsComponent } from '@ui/basics/sums/sums.component';
import { CartLineComponent } from './cart-line.component';

/** The user's cart as the server holds it: read again after every change. */
@Component({
  selector: 'app-shopping-cart',
  imports: [
    CartLineComponent,
    IconComponent,
    InfoBoxComponent,
    IonContent,
    LoadedComponent,
    PageHeaderComponent,
    SumsComponent,
    TranslatePipe,
  ],
  templateUrl: './shopping-cart.page.html',
  styleUrls: ['../shop.css', './shopping-cart.page.css'],
})
export class ShoppingCartPage {
  private readonly cart = inject(CartDataService);
  private readonly count = inject(CartCount);
  private readonly checkout = inject(CheckoutService);
  private readonly sheets = inject(SheetService);
  private readonly runner = injectActionRunner();
  private readonly translate = injectTranslate();

  protected readonly datas = new Loadable<Partial<CartInfo>>();
  /**
   * The first order of the answer is the cart. It is undefined before the first read and when the
   * server has none, and lines is then an empty list.
   */
  protected readonly order = computed(() => this.datas.value()?.website_sale_order?.[0]);
  protected readonly lines = computed(() => this.order()?.website_order_line || []);

  /** What is paid is the cart as the checkout shows it. */
  protected readonly isLocked = computed(() => this.runner.isBusy() || this.checkout.paying.busy());

  /**
   * Registers the two causes for a read that don't come from this page's own buttons.
   */
  constructor() {
    onShowing(() => void this.loadCart());
    // A payment that was left ends over this screen.
    onChange(
      ({ model }) => model === 'sale.order',
      () => this.loadCart(),
    );
  }

  /**
   * The amounts are the server's own, so the total isn't added up here; the third element marks
   * its row as the total.
   */
  protected totalsOf(order: CartOrder): SumRow[] {
    return [
      ['SHOPPINGCART_SUB', order.amount_untaxed],
      ['SHOPPINGCART_TAX', order.amount_tax],
      ['SHOPPINGCART_TOTAL', order.amount_total, 'total'],
    ];
  }

  /**
   * The edit sheet is imported when it is first needed. The cart is read after it closes, whether
   * the user saved or cancelled, because the sheet returns nothing that is used here.
   */
  protected async editcart(line: CartLine): Promise<void> {
    const load = () => import('./shopping-cart-edit-product.page').then((m) => m.ShoppingCartEditProductPage);
    await this.sheets.open(load, { data: line });
    void this.loadCart();
  }

  /**
   * Removal has no request of its own: it is an update to quantity 0, which makes the server drop
   * the line. The other fields of the action describe the question put to the user.
   */
  protected deletecart(line: CartLine): Promise<void> {
    return this.change({
      heading: 'COMUN_ALERT',
      question: 'SHOPPINGCART_DIALOGTEXT',
      subject: () => productName(line),
      label: 'COMUN_BTN_REMOVE',
      destroys: true,
      run: () => this.cart.setCartUpdate(withQuantity(line, 0)),
    });
  }

  protected onClick_ClearCArt(): Promise<void> {
    return this.change({ run: () => this.cart.setCartClear() });
  }

  /**
   * Going through the runner keeps the page locked while the checkout opens, and gives the runner
   * whatever openCheckout throws.
   */
  protected onClick_Pay(): void {
    void this.runner.run({ run: () => this.openCheckout() });
  }

  /** The server refuses a cart that was paid or emptied elsewhere without saying why: the cart tells. */
  private async openCheckout(): Promise<void> {
    try {
      await this.checkout.open();
    } catch (failure) {
      goOnAfter(failure);
      // This must be awaited, since the next line judges the cart by lines(), which would
      // otherwise still hold the state from before the refusal.
      await this.loadCart();
      // If the renewed cart has no lines, the text for an empty cart replaces the server's
      // failure; with lines left, the original failure is passed on.
      throw this.lines().length ? failure : this.translate('SHOPPINGCART_EMPTY');
    }
  }

  /** Also a change that has failed may tell of another one, or have lost its answer only. */
  private async change(action: Action): Promise<void> {
    await this.runner.run(action);
    void this.loadCart();
  }

  /**
   * Reading goes through the shared CartCount, not through CartDataService, which this page uses
   * for changes alone. A direct read would bypass that service.
   */
  private loadCart(): Promise<void> {
    return this.datas.renew(() => this.count.read());
  }
}
