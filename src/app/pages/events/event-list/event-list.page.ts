/*
 * Lists events for those who manage them. `table` tells the RecordListPage base class what to
 * read, how to order, filter and group it, and where viewing, editing and adding lead. Each card
 * reports back to the page: view and edit open the record, and publish runs the `publish` action.
 * That action trusts no answer by itself but compares fresh reads of the published state with what
 * the card showed.
 */
import { Component, inject } from '@angular/core';
import { goOnAfter } from '@core/server/failures';
import { DateTool } from '@core/tools/date-tool';
import { callButton } from '@data/erp/button-call';
import { readRecord } from '@data/erp/read-records';
import { EventsDataService } from '@data/events/events-data.service';
import { eventERPListModel, type EventRow } from '@data/events/events.models';
import { eventState } from '@data/events/labels';
import type { Action } from '@ui/basics/actions/action-runner';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { endFilters } from '../end-filters';
import { ManagedEventCardComponent } from './managed-event-card.component';

const MODEL = 'event.event';

/** The events as their managers see them, each with its publish switch. */
@Component({
  selector: 'app-event-list',
  imports: [ManagedEventCardComponent, RecordCardDirective, RecordListComponent],
  template: `
    <record-list heading="EVENTS_TITLE" [page]="this">
      <ng-template [recordCard]="table" let-event>
        <managed-event-card
          [event]="event"
          [canEdit]="canEdit()"
          (publish)="act(publish, event)"
          (view)="openRecord(event.id)"
          (edit)="editRecord(event.id)"
        />
      </ng-template>
    </record-list>
  `,
})
export class EventListPage extends RecordListPage<EventRow> {
  private readonly events = inject(EventsDataService);

  protected override readonly table: ListTable<EventRow> = {
    model: MODEL,
    fields: [...eventERPListModel, 'website_published'],
    orders: [
      [1, 'CRM_COMUN_MORERECENT', 'date_begin DESC'],
      [2, 'CRM_COMUN_LESSRECENT', 'date_begin ASC'],
      [3, ['CRM_COMUN_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
      [4, ['CRM_COMUN_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
    ],
    // A function, so that the user's id and today's date are taken when the filters are asked for.
    // The 'next' filter goes by the beginning: an event that began yesterday and still runs is not
    // in it, though the ranges of endFilters() can find it. Naming `active` makes Odoo return
    // archived records, which it leaves out by default.
    filters: () => [
      [2, 'CRM_COMUN_UNREADMESSAGES', [['message_needaction', '=', true]]],
      [3, 'EVENT_FILTER_NOCONFIRMED', [['state', '=', 'draft']]],
      [4, 'EVENT_FILTER_CONFIRMED', [['state', '=', 'confirm']]],
      [5, 'EVENT_FILTER_MY_EVENTS', [['user_id', '=', this.uid]]],
      [6, 'EVENT_FILTER_NEXT', ['&', ['state', '!=', 'cancel'], ['date_begin', '>=', DateTool.getThisDayUtc()]]],
      [7, 'EVENT_FILTER_ARCHIVED', [['active', '=', false]]],
      ...endFilters(),
    ],
    groups: [
      [2, 'EVENT_RESPONSIBLE', 'user_id'],
      [3, 'EVENT_CATEGORY', 'event_type_id'],
      [4, 'EVENT_STATE', 'state'],
      [5, 'EVENT_MONTH_BEGIN', 'date_begin'],
      [6, 'GENERIC_GROUP', 'generic_group_id'],
    ],
    // Gives a title only when grouping by state; for other fields, or a state without a text, the
    // result is undefined.
    groupTitle: (parameter, value) => (parameter === 'state' && eventState(value, this.translate)) || undefined,
    viewAddress: '/app/events/event-view/',
    editAddress: '/app/events/event-edit/',
    addAddress: '/app/events/event-add',
    // Adding and editing hang on the same right.
    mayAdd: () => this.events.canEditEvent(),
    mayEdit: () => this.events.canEditEvent(),
  };

  protected readonly publish: Action<EventRow> = {
    // Say the card showed an unpublished event, so `before` is false. If the first read says true,
    // the run ends, as pressing the button would hide the event again. If it says false, the
    // button is pressed, and a last read that is still false ends in the error text.
    run: async ({ id, website_published: before }) => {
      // Reads from the server at each call, so the same question can be asked before, between and
      // after the steps.
      const isAsSeen = async () => (await this.isPublished(id)) === before;
      // Each way toggles, and somebody else may have done so since the card was read.
      if (!(await isAsSeen())) return;
      // A failure goes to goOnAfter. Without a truthy answer the website request is skipped, and
      // the last read still decides.
      const answer = await callButton(this.odoo, MODEL, 'website_publish_button', id).catch(goOnAfter);
      // Those who manage the website are only led there.
      if (answer && (await isAsSeen()))
        await this.odoo.sendRequest('/website/publish', { id, object: MODEL }).catch(goOnAfter);
      // A server may answer without publishing anything: only a new read tells.
      if (await isAsSeen()) throw this.translate('EVENT_LIST_PERMISION_ERROR');
    },
  };

  private async isPublished(id: number): Promise<boolean | undefined> {
    // Asks for one field only. A record that isn't found gives undefined, which differs from both
    // true and false.
    return (await readRecord<EventRow>(this.odoo, MODEL, id, ['website_published']))?.website_published;
  }
}
