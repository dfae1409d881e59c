/*
 * Describes to the inherited record view how one `network.order` is read and titled, and what can
 * be done with it. The id goes through two reads in turn: `readRecord` fetches the record, and
 * `getNetworkOrderIds` receives it and gives the value that the view gets. The other members serve
 * the template and the withdraw action, which works on the same record type.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { PROFILES } from '@data/directory/profile-addresses';
import { salesTone } from '@data/erp/labels';
import { readRecord } from '@data/erp/read-records';
import { salesStatus } from '@data/requests/labels';
import { NetworkOrdersDataService } from '@data/requests/network-orders-data.service';
import { type NetworkOrder, networkOrderModel } from '@data/requests/network-orders.models';
import type { Action } from '@ui/basics/actions/action-runner';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { RequestSummaryComponent } from '../summary/request-summary.component';

/** One request with the offers that it has got; while it is open, it can be withdrawn. */
@Component({
  selector: 'app-network-order-view',
  imports: [
    AmountPipe,
    DateMultiFormatPipe,
    FieldRowComponent,
    IconComponent,
    NoFalsePipe,
    RecordTabDirective,
    RecordViewComponent,
    RequestSummaryComponent,
    RouterLink,
    LabelPipe,
    TranslatePipe,
  ],
  templateUrl: './network-order-view.page.html',
  styleUrls: ['../../../../theme/erp/page-list.css', './network-order-view.page.css'],
})
export class NetworkOrderViewPage extends RecordViewPage<NetworkOrder> {
  protected readonly salesStatus = salesStatus;
  private readonly requests = inject(NetworkOrdersDataService);

  protected override readonly table: ViewTable<NetworkOrder> = {
    model: 'network.order',
    // The inner read has to end first, because `getNetworkOrderIds` takes the record and not the
    // id. If either step rejects, the whole read rejects, so the view gets no request that is only
    // half read.
    read: async (id) =>
      this.requests.getNetworkOrderIds(
        await readRecord<NetworkOrder>(this.odoo, 'network.order', id, networkOrderModel),
      ),
    title: false,
  };

  protected readonly withdraw: Action<NetworkOrder> = {
    heading: 'COMUN_ALERT',
    label: 'COMUN_BTN_CANCEL',
    question: 'REQUEST_DIALOG_CANCEL_TEXT',
    // Takes nothing but the id from the record, so other fields that have gone stale on the screen
    // play no part. The result is returned, so that the one who runs the action can wait for it
    // and see a failure.
    run: ({ id }) => this.requests.cancel(id),
    leave: () => this.navigator.onClick_BeforePage(),
  };

  protected readonly profile = PROFILES.community;
  protected readonly offerTone = salesTone;
}
