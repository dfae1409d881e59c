/*
 * Lists customers or vendors with one class for both. The side on which the page was opened picks
 * an entry of `SIDES`, and that entry sets the heading, the partner's role in the domain and the
 * address of the view. The inherited list page works from `table`; the template draws each record
 * as a card and answers its `view` event by opening the record.
 */
import { Component } from '@angular/core';
import { clientListModel, type ClientRow } from '@data/erp/clients.models';
import { injectSide } from '@data/erp/side';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { ClientCardComponent } from './client-card.component';

/**
 * `as const` keeps each heading, role and address as a literal type instead of widening it to
 * `string`.
 */
const SIDES = {
  sales: { heading: 'SALES_DASHBOARD_CUSTOMERS', role: 'customer', viewAddress: '/app/sales/client-view/' },
  purchases: { heading: 'CRM_VENDORS', role: 'supplier', viewAddress: '/app/sales/partner-view/' },
} as const;

/** The customers or the vendors, without their contacts. */
@Component({
  selector: 'app-client-list',
  imports: [ClientCardComponent, RecordCardDirective, RecordListComponent],
  template: `
    <record-list [heading]="side.heading" [page]="this">
      <ng-template [recordCard]="table" let-client let-grouped="grouped">
        <client-card [client]="client" [grouped]="grouped" (view)="openRecord(client.id)" />
      </ng-template>
    </record-list>
  `,
})
export class ClientListPage extends RecordListPage<ClientRow> {
  /**
   * Must stay above `table`: fields are initialised in order, and `viewAddress` reads `side` at
   * once.
   */
  protected readonly side = SIDES[injectSide()];

  protected override readonly table: ListTable<ClientRow> = {
    model: 'res.partner',
    fields: clientListModel,
    domain: () => [
      [this.side.role, '=', true],
      ['parent_id', '=', false],
      [this.side.role, '=', 1],
      ['parent_id', '=', false],
    ],
    search: { fields: ['display_name'] },
    orders: [
      [3, ['CRM_COMUN_NAME', 'COMUN_ORDER_AZ'], 'display_name ASC'],
      [4, ['CRM_COMUN_NAME', 'COMUN_ORDER_ZA'], 'display_name DESC'],
    ],
    // A function, so `uid` is read when the filters are asked for. The last filter names `active`
    // itself because Odoo leaves archived records out of a search that doesn't mention that field.
    filters: () => [
      [2, 'CRM_MYPARTNERS', [['user_id', '=', this.uid]]],
      [3, 'CRM_PERSONS', [['is_company', '=', 0]]],
      [4, 'CRM_COMUN_COMPANIES', [['is_company', '=', 1]]],
      [5, 'CRM_MASSMAILING', [['opt_out', '=', false]]],
      [7, 'CRM_COMUN_ARCHIVED', [['active', '=', false]]],
    ],
    groups: [
      [2, 'CRM_COMUN_SALEPERSON', 'user_id'],
      [3, 'CRM_COMUN_COMPANY', 'parent_id'],
      [4, 'COMUN_COUNTRY', 'country_id'],
      [5, 'COMUN_STATE', 'state_id'],
      [6, 'COMUN_CITY', 'city'],
      [7, 'COMUN_ZIP', 'zip'],
      [8, 'CRM_COMUN_BY_COMPANY', 'company_id'],
    ],
    viewAddress: this.side.viewAddress,
  };
}
