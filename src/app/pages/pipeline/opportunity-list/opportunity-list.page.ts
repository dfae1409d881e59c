/*
 * Lists the opportunities in crm.lead, with sums for the selection. The domain fixes the type and
 * adds a condition on the customer when the address names one. Filters, groups and orders are
 * handed to the list as data, and those that depend on the user or on today are worked out when
 * asked for. Cards are the same as for leads, and their events open the opportunity routes.
 */
import { Component, input } from '@angular/core';
import { idOf, type Scoped } from '@core/navigation/scope';
import type { Domain } from '@core/server/types';
import { DateTool } from '@core/tools/date-tool';
import { type LeadRow, opportunityListModel } from '@data/erp/pipeline.models';
import { dateFilter, dateFilters, FIRST_RANGES, LAST_RANGES } from '@ui/records/record-list/date-filters';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { LeadCardComponent } from '../lead-card.component';
import { pipelineOrders } from '../pipeline-orders';

/** All opportunities or those of one customer, with what the whole selection is worth. */
@Component({
  selector: 'app-opportunity-list',
  imports: [LeadCardComponent, RecordCardDirective, RecordListComponent],
  template: `
    <record-list heading="SALES_DASHBOARD_OPPORTUNITYS" [page]="this">
      <ng-template [recordCard]="table" let-opportunity>
        <lead-card [lead]="opportunity" (view)="openRecord(opportunity.id)" (edit)="editRecord(opportunity.id)" />
      </ng-template>
    </record-list>
  `,
})
export class OpportunityListPage extends RecordListPage<LeadRow> implements Scoped<'/app/sales/opportunitys'> {
  /**
   * Undefined when the address names no customer, in which case the list isn't narrowed.
   */
  readonly client = input(undefined, { transform: idOf });

  /**
   * Probability is averaged because adding percentages means nothing: 20 and 60 give 40, not 80.
   * Revenue names no such mode. Among the groups, the ':month' suffix on create_date has the
   * server group by month.
   */
  protected override readonly table: ListTable<LeadRow> = {
    model: 'crm.lead',
    fields: opportunityListModel,
    // For customer 5 this is [['type', '=', 'opportunity'], ['partner_id', 'child_of', 5]], and
    // both conditions must hold.
    domain: () => [['type', '=', 'opportunity'], ...this.ofCustomer()],
    sums: [
      { field: 'probability', label: 'CRM_COMUN_PROBABILITY', as: 'mean' },
      { field: 'planned_revenue', label: 'CRM_COMUN_REVENUE' },
    ],
    orders: pipelineOrders,
    // As a function it takes the user and today's date afresh, so a page left open past midnight
    // can still get the right day. Activities of today match 11 and not 13, which asks for an
    // earlier date. Entries 7 and 8 both need additional_requests and differ in whether its state
    // is 'quoted'. The date ranges are given 2 and 20 as their numbers, so a new entry needs a
    // number that is still free.
    filters: () => [
      ...dateFilters(2, { time: 'create_date' }, FIRST_RANGES),
      [
        6,
        'CRM_WON',
        [
          ['stage_id.probability', '=', 100],
          ['stage_id.fold', '=', true],
        ],
      ],
      [
        7,
        'CRM_TOQUOTE',
        [
          ['additional_requests_state', '!=', 'quoted'],
          ['additional_requests', '=', true],
        ],
      ],
      [
        8,
        'CRM_QUOTED',
        [
          ['additional_requests_state', '=', 'quoted'],
          ['additional_requests', '=', true],
        ],
      ],
      [9, 'CRM_MYOPPORTUNITYS', [['user_id', '=', this.uid]]],
      [10, 'CRM_UNASSIGNED', [['user_id', '=', false]]],
      [11, 'CRM_ACTIVITIES_TODAY', [['date_action', '=', DateTool.getThisDayNoHour()]]],
      dateFilter(12, 'ThisWeek', { day: 'date_action' }, 'CRM_ACTIVITIES_WEEK'),
      [13, 'CRM_OVERDUEACTIVITIES', [['date_action', '<', DateTool.getThisDayNoHour()]]],
      [14, 'CRM_OVERDUEOPORTUNITIES', [['date_deadline', '<', DateTool.getThisDayNoHour()]]],
      [15, 'CRM_UNREADMESSAGES', [['message_needaction', '=', true]]],
      [16, 'CRM_ARCHIVED', [['active', '=', false]]],
      [17, 'CRM_LOST', [['active', '=', false]]],
      ...dateFilters(20, { time: 'create_date' }, LAST_RANGES),
    ],
    groups: [
      [2, 'CRM_COMUN_SALEPERSON', 'user_id'],
      [3, 'CRM_SALETEAM', 'team_id'],
      [4, 'COMUN_COUNTRY', 'country_id'],
      [5, 'CRM_COMUN_COMPANY', 'company_id'],
      [6, 'COMUN_STAGE', 'stage_id'],
      [7, 'CRM_COMUN_SUPERVISORY', 'supervisory'],
      [8, 'CRM_RESPONSIBLE_PREFEASIBILITY', 'prefeasibility_id'],
      [9, 'CRM_COMUN_CAMPAIGN', 'campaign_id'],
      [10, 'CRM_COMUN_MEDIA', 'medium_id'],
      [11, 'CRM_COMUN_ORIGEN', 'source_id'],
      [12, 'CRM_COMUN_CLIENT', 'partner_id'],
      [13, 'CRM_CREATION_MONTH', 'create_date:month'],
      [14, 'CRM_EXPECTING_CLOSING_DATE', 'date_deadline'],
      [15, 'CRM_REASON_FOR_LOST', 'lost_reason'],
    ],
    viewAddress: '/app/sales/opportunity-view/',
    editAddress: '/app/sales/opportunity-edit/',
    addAddress: '/app/sales/opportunity-add',
  };

  /**
   * Returns a list of conditions, not a single one, so that it can be spread into the domain; an
   * empty list adds nothing. The 'child_of' operator takes in the customer itself and the partners
   * below it, so opportunities of a company's contacts are found as well.
   */
  private ofCustomer(): Domain {
    return this.client() ? [['partner_id', 'child_of', this.client()]] : [];
  }
}
