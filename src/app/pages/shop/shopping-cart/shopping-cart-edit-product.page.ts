/*
 * Lets the user choose a new quantity for one cart line and sends it to the server. The line comes
 * in as data, the stepper writes to a signal that starts from the line's own quantity, and saving
 * closes the sheet unless the request fails to go through. The sheet doesn't hand back a result:
 * its opener has to read the cart again.
 */
import { Component, ElementRef, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { CartDataService, type CartLine } from '@data/shop/cart-data.service';
import { productName, withQuantity } from '@data/shop/cart-lines';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { StepperComponent } from '@ui/forms/stepper/stepper.component';

/** The sheet that gives a line of the cart another quantity. */
@Component({
  selector: 'app-shopping-cart-edit-product',
  imports: [SheetComponent, StepperComponent, TranslatePipe],
  template: `
    <app-sheet
      enterConfirms
      [title]="'SHOPPINGCART_DIALOG_EDIT_TITLE' | translate"
      [cancelLabel]="'COMUN_BTN_CANCEL' | translate"
      [confirmLabel]="'COMUN_BTN_SAVE' | translate"
      [confirmDisabled]="qty() === null"
      (confirm)="onClick_Save()"
    >
      <div class="sheet-list">
        <b>{{ 'SHOPPINGCART_DIALOG_EDIT_LABEL1' | translate }}:</b>
        <p class="counted">
          <span class="quantity">{{ data().product_uom_qty }}</span>
          {{ productName(data()) }}
        </p>
        <div class="wanted">
          <b>{{ 'SHOPPINGCART_DIALOG_EDIT_LABEL2' | translate }}:</b>
          <app-stepper [label]="'SHOPPINGCART_DIALOG_EDIT_LABEL2' | translate" [min]="1" [(value)]="qty" />
        </div>
      </div>
    </app-sheet>
  `,
  styleUrl: '../shop.css',
  styles: `
    .sheet-list {
      display: grid;
      gap: var(--vq-space-2);
      padding: 0 var(--vq-space-4) var(--vq-space-4);
      overflow-wrap: anywhere;
    }
    .wanted {
      display: flex;
      align-items: center;
      justify-content: space-between;
      margin-top: var(--vq-space-2);
    }
  `,
})
export class ShoppingCartEditProductPage {
  private readonly cart = inject(CartDataService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly runner = injectActionRunner();

  readonly data = input.required<CartLine>();

  /** Null while the box is empty, which the server would take for 0 and drop the line. */
  protected readonly qty = linkedSignal<number | null>(() => this.data().product_uom_qty);
  protected readonly productName = productName;

  /**
   * Both values are taken once at the start, so a change of the signals during the request can't
   * alter what is compared or sent.
   */
  protected async onClick_Save(): Promise<void> {
    const [line, qty] = [this.data(), this.qty()];
    // The button is disabled for null too, but this check also narrows the type to a number for
    // the lines below.
    if (qty === null) return;
    const change = { run: () => this.cart.setCartUpdate(withQuantity(line, qty)) };
    // An unchanged quantity closes at once without a request: 3 left at 3 never reaches the
    // runner. Otherwise the sheet closes only on a truthy outcome of the run, and stays open with
    // the entered quantity if not.
    if (qty === line.product_uom_qty || (await this.runner.run(change))) closeSheet(this.host);
  }
}
