/*
 * Lists tickets, for one team if the address names one. The id in the address steers two things:
 * the domain of the search and the team that a new ticket starts with. Rows that were read pass
 * through `prepare`, which adds the address of their priority icon before the cards show them.
 */
import { Component, input } from '@angular/core';
import { idOf, type ScopeOf } from '@core/navigation/scope';
import { DateTool } from '@core/tools/date-tool';
import { injectIconAddress } from '@data/erp/icon-address';
import { ticketListModel, type TicketRow } from '@data/helpdesk/helpdesk.models';
import { dateFilters } from '@ui/records/record-list/date-filters';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { TicketCardComponent } from './ticket-card.component';

/** The tickets of one team, or of all. */
@Component({
  selector: 'app-ticket-list',
  imports: [RecordCardDirective, RecordListComponent, TicketCardComponent],
  template: `
    <record-list heading="HELPDESK_TICKETS_TITLE" [page]="this">
      <ng-template [recordCard]="table" let-ticket>
        <ticket-card [ticket]="ticket" (view)="openRecord(ticket.id)" (edit)="editRecord(ticket.id)" />
      </ng-template>
    </record-list>
  `,
})
export class TicketListPage extends RecordListPage<TicketRow> {
  /**
   * Called in a field because Angular allows injection only while the component is being
   * constructed.
   */
  private readonly iconAddress = injectIconAddress();

  /** The team's id from the address; 0 stands for all teams. */
  readonly pid = input.required<string>();

  protected override readonly table: ListTable<TicketRow> = {
    model: 'helpdesk.ticket',
    fields: ticketListModel,
    // '7' gives the condition `team_id = 7`, while '0' gives an empty domain. It has to stay a
    // function: a required input has no value yet when the fields are set up, and reading it then
    // would throw.
    domain: () => (idOf(this.pid()) ? [['team_id', '=', idOf(this.pid())]] : []),
    // Runs on the rows as a whole and returns new ones in the same order.
    prepare: (tickets) => tickets.map((ticket) => this.withIcon(ticket)),
    orders: [
      [1, 'COMUN_MORERECENT', 'create_date DESC'],
      [2, 'COMUN_LESSRECENT', 'create_date ASC'],
      [3, ['TASK_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
      [4, ['TASK_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
      [5, 'TASK_ORDERBY_STAGE_AZ', 'stage_id ASC'],
      [6, 'TASK_ORDERBY_STAGE_ZA', 'stage_id DESC'],
    ],
    // A function, so the user's id and the date bounds are taken when the filters are asked for.
    // The archived filter has to name `active`, because Odoo otherwise leaves inactive records out
    // of a search. The numbers differ within the list, and the date filters start at 14, clear of
    // the 9 before them.
    filters: () => [
      [2, 'HELPDESK_FILTER_MYTICKET', [['user_id', '=', this.uid]]],
      [3, 'HELPDESK_FILTER_UNASSIGNED', [['user_id', '=', false]]],
      [4, 'HELPDESK_FILTER_OPEN', [['stage_id.is_close', '=', false]]],
      [5, 'HELPDESK_FILTER_CLOSED', [['stage_id.is_close', '=', true]]],
      [6, 'HELPDESK_UNREADMESSAGES', [['message_needaction', '=', true]]],
      [7, 'HELPDESK_ARCHIVED', [['active', '=', false]]],
      [8, 'HELPDESK_FILTER_PLANED', DateTool.getDomain_Future({ time: 'date_deadline' })],
      [9, 'HELPDESK_FILTER_DELAYED', DateTool.getDomain_Past({ time: 'date_deadline' })],
      ...dateFilters(14, { time: 'date' }),
    ],
    groups: [
      [2, 'HELPDESK_RESPONSIBLE', 'user_id'],
      [3, 'HELPDESK_REPORTER', 'create_uid'],
      [4, 'HELPDESK_FILTER_TEAM', 'team_id'],
      [5, 'HELPDESK_TICKET_TYPE', 'ticket_type_id'],
      [6, 'COMUN_STAGE', 'stage_id'],
      [7, 'HELPDESK_PRIORITY', 'priority_id'],
      [8, 'HELPDESK_TICKET_PRODUCT', 'product_id'],
      [9, 'HELPDESK_TICKET_PARTNER', 'partner_id'],
      [10, 'MENU_LABEL_COMPANY', 'company_id'],
      [11, 'COMUN_DATE', 'date'],
    ],
    viewAddress: '/app/helpdesks/ticket-view/',
    editAddress: '/app/helpdesks/ticket-edit/',
    addAddress: '/app/helpdesks/ticket-add',
  };

  /** A new ticket starts with this team. */
  protected override handOver(): ScopeOf<'/app/helpdesks/ticket-add'> {
    // The key is the input's name on the edit page. From '7' it hands over 7; from '0' the value
    // is falsy, and `newTicket` then sets no team.
    return { helpdesk_id: idOf(this.pid()) };
  }

  private withIcon(ticket: TicketRow): TicketRow {
    // Adds an address, not the image itself, to a copy of the row, so the card needs no service to
    // show the icon.
    return { ...ticket, img_priority: this.iconAddress('helpdesk.priority', ticket.priority_id, ticket) };
  }
}
