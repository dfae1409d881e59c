/*
 * Lists meetings, narrowed by what the page was opened with. The inputs `data` and `client` hold
 * ids, `scope` turns them into a domain, and the inherited list page works from the table that
 * holds it.
 */
import { Component, input } from '@angular/core';
import { idOf, type Scoped } from '@core/navigation/scope';
import type { Domain } from '@core/server/types';
import { crmMeetingListModel, type Meeting } from '@data/erp/clients.models';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { MeetingCardComponent } from './meeting-card.component';

/** The meetings of an opportunity, those in which a partner takes part, or all. */
@Component({
  selector: 'app-meeting-list',
  imports: [MeetingCardComponent, RecordCardDirective, RecordListComponent],
  template: `
    <record-list heading="CRM_COMUN_MEETINGS" [page]="this">
      <ng-template [recordCard]="table" let-meeting><meeting-card [meeting]="meeting" /></ng-template>
    </record-list>
  `,
})
export class MeetingListPage extends RecordListPage<Meeting> implements Scoped<'/app/sales/meetings'> {
  /** An opportunity. */
  readonly data = input(undefined, { transform: idOf });
  readonly client = input(undefined, { transform: idOf });

  protected override readonly table: ListTable<Meeting> = {
    model: 'calendar.event',
    fields: crmMeetingListModel,
    // Called when the domain is needed, not while the page is being built: the inputs have no
    // value yet at that time.
    domain: () => this.scope(),
    search: { shortest: 1, context: () => ({ show_sale: true, bin_size: true }) },
    withoutPager: true,
  };

  /**
   * The opportunity goes first: with `data` 7 and `client` 42, only opportunity 7 narrows the
   * list. Without either the domain is empty, which lets every meeting through.
   */
  private scope(): Domain {
    if (this.data()) return [['opportunity_id', '=', this.data()]];
    // With a number, the server takes "ilike" for that id.
    return this.client() ? [['partner_ids', 'ilike', this.client()]] : [];
  }
}
