/*
 * Lists the network orders the user has created, each as a card that opens the order when tapped.
 * `table` holds the description of the list: whose orders are read, how they can be sorted,
 * filtered and grouped, and where viewing and adding lead. The template only wraps the shared
 * summary in a button and passes the order's id to the inherited `openRecord`.
 */
import { Component } from '@angular/core';
import { DateTool } from '@core/tools/date-tool';
import { networkOrderState } from '@data/requests/labels';
import type { NetworkOrder } from '@data/requests/network-orders.models';
import { dateFilter } from '@ui/records/record-list/date-filters';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { RequestSummaryComponent } from '../summary/request-summary.component';

/** What the user has asked of the network. */
@Component({
  selector: 'app-network-order-list',
  imports: [RecordCardDirective, RecordListComponent, RequestSummaryComponent],
  template: `
    <record-list heading="REQUEST_TITLE" start="menu" [page]="this">
      <ng-template [recordCard]="table" let-request>
        <article class="quor-card">
          <button type="button" class="card-text" (click)="openRecord(request.id)">
            <request-summary [request]="request" />
          </button>
        </article>
      </ng-template>
    </record-list>
  `,
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class NetworkOrderListPage extends RecordListPage<NetworkOrder> {
  protected override readonly table: ListTable<NetworkOrder> = {
    model: 'network.order',
    // None named: the server sends them all.
    fields: [],
    // Keeps the list to the user's own orders. The id is read when the domain is asked for, not
    // when the page is built.
    domain: () => [['create_uid', '=', this.uid]],
    orders: [
      [1, 'REQUEST_CODE_AZ', 'reference ASC'],
      [2, 'REQUEST_CODE_ZA', 'reference DESC'],
      [7, 'COMUN_MORERECENT', 'create_date DESC'],
      [8, 'COMUN_LESSRECENT', 'create_date ASC'],
      [9, ['COMUN_STATUS', 'COMUN_ORDER_AZ'], 'state ASC'],
      [10, ['COMUN_STATUS', 'COMUN_ORDER_ZA'], 'state DESC'],
    ],
    // Built anew on each call, so the filter for orders expiring today compares with the current
    // day. The creation date is passed to `dateFilter` as a `time` and the expiry as a `day`; a
    // new date filter has to pick the one that suits its field. For `offer_ids`, comparing with
    // `false` asks whether the list is empty, so filters 5 and 6 split the orders into those with
    // an offer and those without. The state filters use the server's own values, such as
    // `on_hold`, and not the words shown.
    filters: () => [
      dateFilter(2, 'Today', { time: 'create_date' }, 'ORDERSNETWORK_FILTER_LABEL_CREATE_TODAY'),
      [3, 'ORDERSNETWORK_FILTER_LABEL_EXPIRE_TODAY', [['expiration_date', '=', DateTool.getThisDayNoHour()]]],
      dateFilter(4, 'ThisWeek', { day: 'expiration_date' }, 'ORDERSNETWORK_FILTER_LABEL_EXPIRE_WEEK'),
      [5, 'ORDERSNETWORK_FILTER_LABEL_WITH_OFFER', [['offer_ids', '!=', false]]],
      [6, 'ORDERSNETWORK_FILTER_LABEL_WITHOUT_OFFER', [['offer_ids', '=', false]]],
      [7, 'ORDERSNETWORK_STATE_ONHOLD', [['state', '=', 'on_hold']]],
      [8, 'ORDERSNETWORK_STATE_NEGOTIATION', [['state', '=', 'negotiation']]],
      [9, 'ORDERSNETWORK_STATE_CANCELED', [['state', '=', 'cancel']]],
      [10, 'ORDERSNETWORK_STATE_WON', [['state', '=', 'won']]],
    ],
    groups: [[2, 'COMUN_STATE', 'state']],
    // Groups carry the raw state, such as `won`, so it is turned into a translated label here. The
    // first argument can be ignored because state is the only grouping on offer; a second one
    // would have to be told apart by it.
    groupTitle: (_parameter, state) => networkOrderState(state, this.translate),
    viewAddress: '/app/network-orders/network-order-view/',
    addAddress: '/app/network-orders/network-order-add',
    addIcon: 'humangreeting-custom',
  };
}
