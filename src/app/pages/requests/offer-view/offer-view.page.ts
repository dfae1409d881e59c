/*
 * Shows one `sale.order` for reading only: the table tells how to read it and which badge it
 * bears, and the inline template lays out its fields. The same `table` is handed to `recordTab`,
 * so the read and the tab that shows its result belong together. Details such as the note or the
 * payment term have a row only when they are set, while the three amounts have one in any case. An
 * offer without order lines shows `--` in their place.
 */
import { Component, inject } from '@angular/core';
import { PROFILES } from '@data/directory/profile-addresses';
import { salesTone } from '@data/erp/labels';
import { readRecord } from '@data/erp/read-records';
import { salesStatus } from '@data/requests/labels';
import { SalesDataService } from '@data/requests/sales-data.service';
import { type SaleOrder, saleorderModel } from '@data/requests/sales.models';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { OfferLineComponent } from './offer-line.component';

/** One offer made for a request, to be read. */
@Component({
  selector: 'app-my-network-orders-offer-view',
  imports: [FieldRowComponent, OfferLineComponent, RecordTabDirective, RecordViewComponent],
  template: `
    <record-view heading="ORDERSNETWORK_VIEW_TITLE" [page]="this">
      <ng-template [recordTab]="table" let-offer>
        @if (offer.partner_id) {
          <app-field-row label="SALES_DASHBOARD_CUSTOMER" [value]="offer.partner_id" [view]="profile" />
        }
        @if (offer.note) {
          <app-field-row label="WALL_COMMENT" type="html" [value]="offer.note" />
        }
        @if (offer.validity_date) {
          <app-field-row label="CRM_VALIDITY_DATE" format="DD MMMM YYYY" [value]="offer.validity_date" />
        }
        @if (offer.payment_term_id) {
          <app-field-row label="CRM_PAYMENT_TERM" [value]="offer.payment_term_id" />
        }
        <app-field-row label="CRM_SALE_ORDENLINE">
          @for (line of offer.ids?.orderLines; track line.id) {
            <offer-line [line]="line" />
          } @empty {
            --
          }
        </app-field-row>
        <app-field-row label="CRM_AMOUNTUNTAXE" type="amount" [value]="offer.amount_untaxed" />
        <app-field-row label="CRM_SALE_ORDENLINE_TAX" type="amount" [value]="offer.amount_tax" />
        <app-field-row label="COMUN_TOTAL" type="amount" [value]="offer.amount_total" />
        @if (offer.payment_acquirer_id) {
          <app-field-row label="CRM_PAYMENT_METHOD" [value]="offer.payment_acquirer_id" />
        }
      </ng-template>
    </record-view>
  `,
})
export class MyNetworkOrdersOfferViewPage extends RecordViewPage<SaleOrder> {
  private readonly sales = inject(SalesDataService);

  protected override readonly table: ViewTable<SaleOrder> = {
    model: 'sale.order',
    // `asAdmin` goes with the read of the order alone; `getSalesIds` gets the finished record and
    // no such option from here. Its result is what the template sees as `offer`, so `offer.ids`
    // has to be looked for there and not in the model's fields.
    read: async (id) =>
      this.sales.getSalesIds(
        await readRecord<SaleOrder>(this.odoo, 'sale.order', id, saleorderModel, { asAdmin: true }),
      ),
    // Without a state this gives plain `false` and no badge. A state such as `sent` stays as it is
    // in `code` and also picks the tone, so only the text depends on the language.
    badge: ({ state }) => !!state && { code: state, text: salesStatus(state, this.translate), tone: salesTone(state) },
  };

  protected readonly profile = PROFILES.community;
}
