import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { Loadable } from '@core/tools/loadable';
import { callButton } from '@data/erp/button-call';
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

const SIDES = {
  sales: { heading: 'SALES_DASHBOARD_CUSTOMER', invoices: '/app/sales/invoices' },
  purchases: { heading: 'CRM_COMUN_PARTNER', invoices: '/app/purchases/invoices' },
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
  protected readonly side = SIDES[injectSide()];

  protected override readonly table: ViewTable<Client> = {
    model: 'res.partner',
    fields: clientViewModel,
    title: ({ display_name }) => display_name,
    picture: ({ id }) => this.crm.getClientImg(id),
    hasMessages: true,
  };

  protected readonly tags = this.related(({ category_id }) =>
    readRecords<Tag>(this.odoo, 'res.partner.category', category_id, ['display_name', 'color']),
  );
  /** The fiscal fields that count in the server's country. */
  protected readonly multiLocFields = new Loadable<string[]>();
  protected readonly counters = computed(() => countersOf(this.view.data()!, VIEW_COUNTERS));
  protected readonly fiscalRows = computed(() =>
    fiscalRows(this.view.data()!, this.multiLocFields.value() ?? [], this.translator),
  );

  /** Where each counter leads. The lists of invoices and projects take a domain, the others the partner's id. */
  protected readonly open: Record<CounterName, (client: Client) => void> = {
    meeting_count: ({ id }) => this.openList('/app/sales/meetings', id),
    opportunity_count: ({ id }) => this.openList('/app/sales/opportunitys', id),
    total_invoiced: (client) => this.openAnswer(this.side.invoices, 'open_partner_history', client),
    supplier_invoice_count: ({ id }) =>
      this.openList('/app/purchases/invoices', [
        ['type', '=', 'in_invoice'],
        ['partner_id', 'child_of', id],
      ]),
    sale_order_count: ({ id }) => this.openList('/app/sales/quotations', id),
    purchase_order_count: ({ id }) => this.openList('/app/purchases/orders', id),
    project_count: (client) => this.openAnswer('/app/projects', 'action_view_project', client),
    task_count: ({ id }) => this.openList('/app/projects/tasks/0', id),
  };

  protected override enter(): void {
    if (!this.multiLocFields.value()?.length) void this.multiLocFields.load(() => this.getMultiLocFields());
    super.enter();
  }

  private async getMultiLocFields(): Promise<string[]> {
    const reply = await this.odoo.sendRequest<{ fields?: string[] | false } | false>('/l10n/get/partner_fields', {});
    return (reply && reply.fields) || [];
  }

  private openList(address: string, client: unknown): void {
    void this.router.navigateByUrl(address, { state: { client } });
  }

  /** Opens a list with the domain that a button of the server answers. */
  private openAnswer(address: string, button: string, client: Client): void {
    void this.view.act(
      {
        run: async ({ id }) => (await callButton(this.odoo, 'res.partner', button, id))?.domain,
        leave: (domain) => domain && this.openList(address, domain),
      },
      client,
    );
  }
}
