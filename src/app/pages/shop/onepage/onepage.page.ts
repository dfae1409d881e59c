/*
 * Shows the payment data of the cart, takes the choice of a payment method and pays through the
 * `PaymentChain` of the order. `data` is the source of the page: order, lines, methods and chain
 * are all derived from it, so setting it anew renews them together. A payment runs from
 * `onClick_Pay` through `pay` to the chain; after it the cart count is refreshed, the buyer learns
 * of the success and the note sent with the order is followed up. On a return to an unpaid order
 * the cart is read again first.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { asRoot, isReturn } from '@core/navigation/directions';
import { injectIsShown, onShowing } from '@core/navigation/page-life';
import { CheckoutService } from '@data/shop/checkout.service';
import {
  OnepageDataService,
  type OnepageConfirmationInfo,
  type OnepagePaymentInfo,
  type PaymentAcquirer,
  type PaymentOrder,
} from '@data/shop/onepage-data.service';
import { OtherAmount, type PaymentChain } from '@data/shop/payment-chain';
import { IonContent } from '@ionic/angular/ion-content';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { CartCount } from '@ui/basics/header/cart-count';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { HtmlViewComponent } from '@ui/basics/html-view/html-view.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { type SumRow, SumsComponent } from '@ui/basics/sums/sums.component';
import { CONFIG_PAGE_BACKEND_START } from '../../../../config';
import { ReservationDetailsComponent } from './reservation-details.component';

/** The checkout: shows the payment data that its opener has read, and pays the order. */
@Component({
  selector: 'app-onepage',
  imports: [
    AmountPipe,
    HtmlViewComponent,
    IconComponent,
    IonContent,
    PageHeaderComponent,
    ReadFailureComponent,
    ReservationDetailsComponent,
    SumsComponent,
    TranslatePipe,
  ],
  templateUrl: './onepage.page.html',
  styleUrls: [
    '../../../../theme/controls.css',
    '../../../../theme/erp/page-list.css',
    '../../../../theme/erp/page-view.css',
    '../../../../theme/erp/page-edit.css',
    '../shop.css',
    './onepage.page.css',
  ],
})
export class OnepagePage {
  private readonly onepage = inject(OnepageDataService);
  private readonly checkout = inject(CheckoutService);
  /**
   * The busy state belongs to the checkout service, not to this page, and both the choice of a
   * method and the pay button's condition depend on it.
   */
  private readonly paying = this.checkout.paying;
  private readonly count = inject(CartCount);
  private readonly confirm = inject(ConfirmService);
  private readonly loading = inject(LoadingService);
  private readonly translate = injectTranslate();
  private readonly router = inject(Router);
  private readonly isShown = injectIsShown();
  private readonly runner = injectActionRunner();

  protected readonly data = signal<Partial<OnepagePaymentInfo> | undefined>(undefined);
  /** The cart couldn't be read anew, and why. */
  protected readonly failed = signal<{ failure: unknown } | undefined>(undefined);

  protected readonly order = computed(() => this.data()?.website_sale_order?.[0]);
  protected readonly contact = computed(() => this.data()?.contact?.[0]);
  protected readonly methods = computed(() => this.data()?.acquirers?.[0] ?? []);
  /**
   * Lines without a product are left out here, and so also from the count that `showConfirmation`
   * hands over, which decides whether a unit price can be shown there.
   */
  protected readonly lines = computed(() => (this.order()?.website_order_line || []).filter((line) => line.product_id));
  /**
   * Without data there is no chain, so nothing can be paid; data without an order asks for the
   * chain of id 0.
   */
  protected readonly chain = computed(() => this.data() && this.checkout.chainOf(this.order()?.id ?? 0));
  protected readonly isMethodSettled = computed(() => this.paying.busy() || !!this.chain()?.isPlaced());
  protected readonly canPay = computed(() => !!this.chain()?.method() && !this.paying.busy());
  /** The order was paid, and this screen is still open or was returned to. */
  protected readonly isPaid = computed(() => !!this.chain()?.confirmation() && !this.paying.busy());

  constructor() {
    onShowing((opened) => {
      if (!opened) return;
      this.data.set(opened['data'] as Partial<OnepagePaymentInfo>);
      // `isPaid` is derived from `data`, so it can be asked only after the line above. A paid
      // order isn't read anew, because the answer would take its place while its confirmation can
      // still be opened.
      if (isReturn(this.router.currentNavigation()) && !this.isPaid()) void this.readAnew();
    });
  }

  protected totalsOf(order: PaymentOrder): SumRow[] {
    return [
      ['SALE_VIEW_LABEL_ORDENLINE_SUBTOTAL', order.amount_untaxed],
      ['SALE_VIEW_LABEL_TAXED', order.amount_tax],
      ['SALE_VIEW_LABEL_TOTAL', order.amount_total, 'total'],
    ];
  }

  protected onChangePaymentMethod(method: PaymentAcquirer): void {
    this.chain()?.method.set(method);
  }

  protected async onClick_Pay(): Promise<void> {
    // Held in a constant, because `pay` may replace `data` on the way and `this.chain()` could
    // then be another one. The note has to be followed on the chain that was paid with.
    const chain = this.chain();
    if (!chain || !this.canPay()) return;
    let isShown = false;
    // Remembers that the confirmation was opened, so that the success isn't told a second time
    // below.
    const leave = () => {
      isShown = true;
      return this.showConfirmation();
    };
    const isPaid = await this.paying.run(() =>
      this.runner.run({ run: () => this.pay(chain), leave }, { id: chain.orderId }, { table: { model: 'sale.order' } }),
    );
    // Runs after a failed payment too, and isn't awaited, so a slow count doesn't delay the
    // message.
    void this.count.refresh();
    // Paid, but `leave` was never called: no confirmation screen has opened, so a dialog brings
    // the news instead.
    if (isPaid && !isShown) await this.confirm.tell('ONEPAGE_CONFIRMATION_LABEL_TOP');
    await this.followNote(chain);
  }

  protected onClick_SendNote(chain: PaymentChain): Promise<void> {
    // Has to come before `followNote`, which awaits the chain's `noting` and then asks whether the
    // note was lost.
    chain.sendNote();
    return this.followNote(chain);
  }

  protected showConfirmation(): Promise<boolean> {
    const state = { data: this.chain()?.confirmation(), products: this.lines().length };
    return this.router.navigateByUrl('/app/onepage/onepage-confirmation', { state });
  }

  /** The writer of a note that didn't arrive can send it again, at once or from here later. */
  private async followNote(chain: PaymentChain): Promise<void> {
    await chain.noting;
    if (!chain.isNoteLost()) return;
    const question = this.translate('ONEPAGE_PAYMENT_NOTE_LOST');
    const isSentAgain = await this.confirm.askInTurn(question, { agree: 'WALL_OPTIONS_COMMENTS_SEND' });
    // `onClick_SendNote` calls back into this method, so the question returns after each lost
    // attempt until the note arrives or the writer declines.
    if (isSentAgain) await this.onClick_SendNote(chain);
  }

  private async pay(chain: PaymentChain): Promise<OnepageConfirmationInfo> {
    try {
      // Hands over the total that the buyer sees, so that a differing amount can come back as
      // `OtherAmount`. Without an order it is 0.
      return await chain.pay(this.order()?.amount_total ?? 0);
    } catch (failure) {
      if (!(failure instanceof OtherAmount)) throw failure;
      // The new data is set before the throw, so the changed total is on the screen when the
      // message comes. Nothing is paid again by itself: the buyer has to press once more. If this
      // read fails, its own failure is thrown in place of the message.
      this.data.set(await this.onepage.getOnepagePayment());
      throw this.translate('ONEPAGE_PAYMENT_OTHER_AMOUNT');
    }
  }

  /** Built anew on the way back, it was handed the cart as it once was; the server would charge the present one. */
  protected async readAnew(): Promise<void> {
    this.failed.set(undefined);
    try {
      // `data` is replaced only once the read has succeeded; after a failure the old cart stays in
      // it, with the reason in `failed`.
      this.data.set(await this.loading.during(this.onepage.getOnepagePayment()));
      // `lines` already follows the new data here. An empty cart leaves nothing to pay, so the
      // start page replaces this address in the history, but only if the buyer hasn't gone
      // elsewhere during the read.
      if (!this.lines().length && this.isShown())
        void this.router.navigateByUrl(CONFIG_PAGE_BACKEND_START, { ...asRoot, replaceUrl: true });
    } catch (failure) {
      this.failed.set({ failure });
    }
  }
}
