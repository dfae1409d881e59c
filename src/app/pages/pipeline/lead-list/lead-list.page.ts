/*
 * Lists the records of crm.lead that aren't opportunities, with a card for each. Leads and
 * opportunities share that model, so the domain on type is what keeps the two lists apart. A
 * card's view and edit events go to the page, which opens the routes named at the end of the
 * table.
 */
import { Component } from '@angular/core';
import { leadListModel, type LeadRow } from '@data/erp/pipeline.models';
import { names } from '@data/names';
import { dateFilters, LONGER_RANGES } from '@ui/records/record-list/date-filters';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { LeadCardComponent } from '../lead-card.component';
import { pipelineOrders } from '../pipeline-orders';

const GROUP_FIELDS = names('create_date name contact_name city country_id email_from phone team_id');

/** The leads: what may become an opportunity. */
@Component({
  selector: 'app-lead-list',
  imports: [LeadCardComponent, RecordCardDirective, RecordListComponent],
  template: `
    <record-list heading="SALES_DASHBOARD_LEADS" [page]="this">
      <ng-template [recordCard]="table" let-lead>
        <lead-card [lead]="lead" (view)="openRecord(lead.id)" (edit)="editRecord(lead.id)" />
      </ng-template>
    </record-list>
  `,
})
export class LeadListPage extends RecordListPage<LeadRow> {
  protected override readonly table: ListTable<LeadRow> = {
    model: 'crm.lead',
    fields: leadListModel,
    // The '|' stands before its two operands, so a record without a type is listed just like one
    // of type 'lead'.
    domain: () => ['|', ['type', '=', 'lead'], ['type', '=', false]],
    orders: pipelineOrders,
    // The function reads this.uid when the filters are asked for. The server hides archived
    // records unless a condition names active, which is how the filter on archived leads brings
    // them up.
    filters: () => [
      [2, 'CRM_MYLEADS', [['user_id', '=', this.uid]]],
      [3, 'CRM_COMUN_UNASSIGNED', [['user_id', '=', false]]],
      [4, 'CRM_COMUN_UNREADMESSAGES', [['message_needaction', '=', true]]],
      [5, 'CRM_COMUN_ARCHIVED', [['active', '=', false]]],
      [6, 'CRM_COMUN_EXCLUDEOPTOUT', [['opt_out', '=', false]]],
      ...dateFilters(7, { time: 'create_date' }, LONGER_RANGES),
    ],
    groups: [
      [2, 'CRM_COMUN_SALEPERSON', 'user_id'],
      [3, 'CRM_COMUN_SUPERVISORY', 'supervisory'],
      [4, 'CRM_RESPONSIBLE_PREFEASIBILITY', 'prefeasibility_id'],
      [5, 'CRM_SALETEAM', 'team_id'],
      [6, 'CRM_COMUN_CLIENT', 'partner_id'],
      [7, 'CRM_COMUN_CAMPAIGN', 'campaign_id'],
      [8, 'CRM_COMUN_ORIGEN', 'source_id'],
      [9, 'CRM_COMUN_MEDIA', 'medium_id'],
      [10, 'CRM_COMUN_COMPANIES', 'company_id'],
    ],
    // Grouping by user_id reads user_id followed by the fixed fields. For team_id the name occurs
    // twice, as the fixed fields hold it too.
    groupRead: (parameter) => ({ fields: [parameter, ...GROUP_FIELDS] }),
    viewAddress: '/app/sales/lead-view/',
    editAddress: '/app/sales/lead-edit/',
    addAddress: '/app/sales/lead-add',
  };
}
