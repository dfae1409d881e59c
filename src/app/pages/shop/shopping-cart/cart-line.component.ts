/*
 * Draws one cart line from its input and leaves every action to the parent. The edit and remove
 * outputs carry no value, so whoever listens must know which line it bound.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { CartLine } from '@data/shop/cart-data.service';
import { calcCantidadProduct, productName } from '@data/shop/cart-lines';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** A line of the cart with its options. One that costs nothing can't be changed. */
@Component({
  selector: 'cart-line',
  imports: [AmountPipe, IconComponent, TranslatePipe],
  templateUrl: './cart-line.component.html',
  styleUrls: ['../../../../theme/erp/page-list.css', '../shop.css', './cart-line.component.css'],
})
export class CartLineComponent {
  readonly line = input.required<CartLine>();
  readonly locked = input(false);
  readonly edit = output();
  readonly remove = output();

  /**
   * A template reaches only members of its class, so the imported functions are held as fields
   * here and below.
   */
  protected readonly productName = productName;
  protected readonly calcCantidadProduct = calcCantidadProduct;
}
