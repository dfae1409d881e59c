/*
 * Shows the order that the checkout has handed over in the navigation state; nothing is read from
 * the server here. The first entry of `data.order` becomes `order`, and `detailsOf` and
 * `paymentOf` turn such an order into rows for `app-sums`. Until data has come the opening is an
 * empty object, so `order` is undefined.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { asRoot } from '@core/navigation/directions';
import { onShowing } from '@core/navigation/page-life';
import type { ConfirmedOrder, OnepageConfirmationInfo } from '@data/shop/onepage-data.service';
import { IonContent } from '@ionic/angular/ion-content';
import { EMPTY } from '@ui/basics/filters/no-false.pipe';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { type SumRow, SumsComponent } from '@ui/basics/sums/sums.component';
import { CONFIG_PAGE_BACKEND_START } from '../../../../config';

/** What the checkout hands over: the order, and how many products make it up. */
interface Opening {
  data?: Partial<OnepageConfirmationInfo>;
  /**
   * Counts order lines with a product, not pieces: one line with a quantity of 4 is 1.
   */
  products?: number;
}

/** The end of the checkout: thanks, and the order that was placed. */
@Component({
  selector: 'app-onepage-confirmation',
  imports: [IconComponent, IonContent, PageHeaderComponent, SumsComponent, TranslatePipe],
  templateUrl: './onepage-confirmation.page.html',
  styleUrls: ['../../../../theme/erp/page-view.css', '../shop.css', './onepage-confirmation.page.css'],
})
export class OnepageConfirmationPage {
  private readonly router = inject(Router);

  private readonly opened = signal<Opening>({});
  protected readonly order = computed(() => this.opened().data?.order?.[0]);

  constructor() {
    // When no state comes with the showing, the order from before stays in place.
    onShowing((opened) => opened && this.opened.set(opened));
  }

  /**
   * Works out the unit price from the untaxed amount: one product, quantity 4 and an amount of 50
   * give 12.5. With two products the amount covers both, so the price shows as `EMPTY`. A quantity
   * of 0 does the same, which also keeps the division from running on zero.
   */
  protected detailsOf(order: ConfirmedOrder): SumRow[] {
    const { product_id, cart_quantity, amount_untaxed } = order;
    // The server tells no price: only of a single product it follows from the amount.
    const hasPrice = cart_quantity && this.opened().products === 1;
    return [
      ['SALE_VIEW_LABEL_ORDENLINE_NAME', product_id ? product_id[1] : EMPTY],
      ['SALE_VIEW_LABEL_ORDENLINE_QTY', String(cart_quantity || EMPTY)],
      ['SALE_VIEW_LABEL_ORDENLINE_PRICEUNIT', hasPrice ? amount_untaxed / cart_quantity : EMPTY],
      ['SALE_VIEW_LABEL_ORDENLINE_SUBTOTAL', amount_untaxed],
      ['SALE_VIEW_LABEL_TAXED', order.amount_tax],
      ['ONEPAGE_PAYMENT_LABEL_SERVICECOMMISSION', order.amount_service_commission],
      ['SALE_VIEW_LABEL_TOTAL', order.amount_total, 'total'],
    ];
  }

  protected paymentOf({ payment_acquirer_id, amount_total }: ConfirmedOrder): SumRow[] {
    return [
      ['ONEPAGE_PAYMENT_LABEL_PAYMENT', payment_acquirer_id ? payment_acquirer_id[1] : EMPTY],
      ['SALE_VIEW_LABEL_TOTAL', amount_total],
    ];
  }

  protected onClick_BackButton(): void {
    // Goes to the start page and not one step back, since the screen before this one was the
    // checkout of an order that is already placed.
    void this.router.navigateByUrl(CONFIG_PAGE_BACKEND_START, asRoot);
  }
}
