/*
 * Shows one partner, headed as a customer or a vendor according to the side on which the page was
 * opened. The inherited page loads the record that `table` describes into `view`, and the tags,
 * counters and fiscal rows are derived from it. Which fiscal fields count comes from a separate
 * request, started on entering; without its reply there are no fiscal rows. A counter opens a list
 * narrowed to this partner.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { OpeningState } from '@core/navigation/page-life';
import { scoped, type ScopedBy } from '@core/navigation/scope';
import { Loadable } from '@core/tools/loadable';
import { type Client, clientViewModel } from '@data/erp/clients.models';
import { CrmDataService } from '@data/erp/crm-data.service';
import { readRecords } from '@data/erp/read-records';
import { injectSide } from '@data/erp/side';
import { AddressLinePipe } from '@ui/basics/address-line/address-line';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { type Tag, TagBadgesComponent } from '@ui/basics/tag-badges/tag-badges.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { CounterComponent } from '@ui/records/record-view/counter.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { type CounterName, countersOf, VIEW_COUNTERS } from '../partner-counters';
import { fiscalRows } from './fiscal-rows';

const HEADINGS = { sales: 'SALES_DASHBOARD_CUSTOMER', purchases: 'CRM_COMUN_PARTNER' } as const;

/** Where each counter leads. Invoiced is what was sold, also to a vendor. */
const LISTS: Record<CounterName, ScopedBy<'client'>> = {
  meeting_count: '/app/sales/meetings',
  opportunity_count: '/app/sales/opportunitys',
  total_invoiced: '/app/sales/invoices',
  supplier_invoice_count: '/app/purchases/invoices',
  sale_order_count: '/app/sales/quotations',
  purchase_order_count: '/app/purchases/orders',
  project_count: '/app/projects/projects',
  task_count: '/app/projects/tasks/0',
};

/** One customer or vendor: its contact and fiscal data, its messages, and the ways to its records. */
@Component({
  selector: 'app-client-view',
  imports: [
    AddressLinePipe,
    CounterComponent,
    FieldRowComponent,
    InfoBoxComponent,
    LoadedComponent,
    RecordTabDirective,
    RecordViewComponent,
    TagBadgesComponent,
    TranslatePipe,
  ],
  templateUrl: './client-view.page.html',
})
export class ClientViewPage extends RecordViewPage<Client> {
  private readonly crm = inject(CrmDataService);
  protected readonly heading = HEADINGS[injectSide()];

  protected override readonly table: ViewTable<Client> = {
    model: 'res.partner',
    fields: clientViewModel,
    title: ({ display_name }) => display_name,
    picture: ({ id }) => this.crm.getClientImg(id),
    hasMessages: true,
  };

  /**
   * A further read that needs the loaded record: `category_id` only points to the tags, whose
   * names and colours are in a model of their own.
   */
  protected readonly tags = this.view.related(({ category_id }) =>
    readRecords<Tag>(this.odoo, 'res.partner.category', category_id, ['display_name', 'color']),
  );
  /** The fiscal fields that count in the server's country. */
  protected readonly multiLocFields = new Loadable<string[]>();
  /**
   * To be read only once the record is there. A computed runs at its first reading, so the `!`
   * does no harm before that; read too early, `countersOf` would fail on undefined.
   */
  protected readonly counters = computed(() => countersOf(this.view.data()!, VIEW_COUNTERS));
  /**
   * While the field names are unknown an empty list takes their place, which gives no rows rather
   * than an error.
   */
  protected readonly fiscalRows = computed(() =>
    fiscalRows(this.view.data()!, this.multiLocFields.value() ?? [], this.translate),
  );

  protected override enter(opened?: OpeningState): void {
    // Asks only while there are no names: once some have arrived later entries reuse them, and
    // after an empty reply the next entry asks again. It isn't awaited, so the record doesn't wait
    // for it.
    if (!this.multiLocFields.value()?.length) void this.multiLocFields.load(() => this.getMultiLocFields());
    super.enter(opened);
  }

  protected open(counter: CounterName, { id }: Client): void {
    // For partner 42, `meeting_count` leads to the meetings with `client` 42, which that page
    // takes as an input and turns into its domain.
    void this.router.navigateByUrl(scoped(LISTS[counter], { client: id }));
  }

  private async getMultiLocFields(): Promise<string[]> {
    const reply = await this.odoo.sendRequest<{ fields?: string[] | false } | false>('/l10n/get/partner_fields', {});
    // A reply of false, and `fields` that are false or missing, all become an empty list.
    return (reply && reply.fields) || [];
  }
}
