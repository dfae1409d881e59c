/*
 * Shows one event by handing `RecordViewPage` a table of what to read, which badge to show and
 * which buttons to offer. Each button names a server method and the states in which it applies, so
 * the state that was read decides what a manager can do next. The tickets are read separately, by
 * the ids that the event holds.
 */
import { Component, inject } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { UtilsService } from '@core/links/utils.service';
import { callButton } from '@data/erp/button-call';
import { EventsDataService } from '@data/events/events-data.service';
import { eventERPViewModel, type ManagedEvent } from '@data/events/events.models';
import { eventState, eventTone } from '@data/events/labels';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { RecordAction, ViewTable } from '@ui/records/record-view/view-table';
import { CONFIG_TWITTER_URL } from '../../../../config';
import { EventTicketListComponent } from './event-ticket-list.component';

/** One event as its managers see it, with the buttons that move it through its states. */
@Component({
  selector: 'app-event-view',
  imports: [EventTicketListComponent, FieldRowComponent, RecordTabDirective, RecordViewComponent, TranslatePipe],
  templateUrl: './event-view.page.html',
  styleUrl: '../../../../theme/erp/page-view.css',
})
export class EventViewPage extends RecordViewPage<ManagedEvent> {
  private readonly events = inject(EventsDataService);
  private readonly links = inject(UtilsService);

  /**
   * `stateButton` runs while this field is still being set up, so it may use `this` only inside
   * the callbacks that it returns, or for members that are ready by then.
   */
  protected override readonly table: ViewTable<ManagedEvent> = {
    model: 'event.event',
    fields: eventERPViewModel,
    // An event without a state gives false here instead of a badge.
    badge: ({ state }) => !!state && { code: state, text: eventState(state, this.translate), tone: eventTone(state) },
    actions: [
      this.stateButton('EVENT_BTN_CONFIRM', 'button_confirm', 'draft'),
      this.stateButton('EVENT_BTN_FINISH', 'button_done', 'confirm'),
      this.stateButton('EVENT_BTN_CANCEL', 'button_cancel', 'draft', 'confirm'),
      this.stateButton('EVENT_BTN_DRAFT', 'button_draft', 'cancel', 'done'),
    ],
    hasMessages: true,
    editAddress: '/app/events/event-edit/',
  };

  protected readonly tickets = this.view.agreed(({ event_ticket_ids }) => this.events.getTicketData(event_ticket_ids));

  protected onClick_socialTwitter(hashtag: string): void {
    // Encoding keeps the hashtag within one part of the path: `a/b` is sent as `a%2Fb`, where a
    // bare slash would begin another part.
    this.links.openLink_SocialNetworkLink(`${CONFIG_TWITTER_URL}/${encodeURIComponent(hashtag)}`);
  }

  private stateButton(label: TextKey, method: string, ...states: string[]): RecordAction<ManagedEvent> {
    return {
      label,
      // A draft can be confirmed or cancelled, a confirmed event finished or cancelled, and a
      // cancelled or finished one set back to draft. Without a state no button applies.
      when: ({ state }) => state && states.includes(state),
      run: ({ id }) => callButton(this.odoo, 'event.event', method, id, { search_default_upcoming: 1 }),
    };
  }
}
