/*
 * Draws one product as a card and reports through its output when the user wants to see it; the
 * list around it does the navigating.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { CrmDataService } from '@data/erp/crm-data.service';
import type { ProductRow } from '@data/erp/products.models';
import { CardAmountComponent } from '@ui/records/card/card-amount.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A product in a list, with its stock and its price. */
@Component({
  selector: 'product-card',
  imports: [CardAmountComponent, CardButtonComponent, CardFactComponent, RecordCardComponent, TranslatePipe],
  templateUrl: './product-card.component.html',
})
export class ProductCardComponent {
  private readonly crm = inject(CrmDataService);

  readonly product = input.required<ProductRow>();
  readonly view = output();

  /**
   * Worked out again when the input brings another product. The required input has no value yet
   * while the fields are set up, so reading it outside computed would throw.
   */
  protected readonly picture = computed(() => this.crm.getProductImg(this.product().id));
}
