/*
 * Lists teams, with the table telling the inherited list page what to read and how to sort, filter
 * and group it. Each card only reports taps: opening goes to the tickets under the team's id,
 * while viewing and editing go to the team's own record. The button above the list opens the
 * tickets without a team.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { HelpdeskDataService } from '@data/helpdesk/helpdesk-data.service';
import { helpdeskListModel, type TeamRow } from '@data/helpdesk/helpdesk.models';
import { dateFilters } from '@ui/records/record-list/date-filters';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { TeamCardComponent } from './team-card.component';

/** The helpdesk's teams; a tap on one leads to its tickets. */
@Component({
  selector: 'app-helpdesk-list',
  imports: [RecordCardDirective, RecordListComponent, TeamCardComponent, TranslatePipe],
  template: `
    <record-list heading="HELPDESK_TITLE" start="menu" [page]="this">
      <button type="button" class="button outline small" (click)="openAllTickets()">
        {{ 'HELPDESK_TICKETS_TITLE' | translate }}
      </button>
      <ng-template [recordCard]="table" let-team>
        <team-card
          [team]="team"
          [canEdit]="canEdit()"
          (open)="openScreen('/app/helpdesks/tickets/' + team.id)"
          (view)="openRecord(team.id)"
          (edit)="editRecord(team.id)"
        />
      </ng-template>
    </record-list>
  `,
})
export class HelpdeskListPage extends RecordListPage<TeamRow> {
  private readonly helpdesk = inject(HelpdeskDataService);

  protected override readonly table: ListTable<TeamRow> = {
    model: 'helpdesk.team',
    counts: ['helpdesk.ticket'],
    fields: helpdeskListModel,
    // With `bin_size`, Odoo sends the size of a binary field in place of its content, which keeps
    // the rows small.
    context: () => ({ bin_size: true, tz: false }),
    orders: [
      [1, 'COMUN_MORERECENT', 'create_date DESC'],
      [2, 'COMUN_LESSRECENT', 'create_date ASC'],
      [3, ['TASK_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
      [4, ['TASK_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
    ],
    // Built at each call and not once with the class, so the bounds of the periods can follow the
    // current day. The second block starts at 24, four above the first, which has four periods; a
    // longer first block needs a look at that number.
    filters: () => [
      ...dateFilters(20, { time: 'create_date' }, ['Today', 'Last7Day', 'Last30Day', 'Last365Day']),
      ...dateFilters(24, { time: 'create_date' }, [
        'ThisWeek',
        'LastWeek',
        'ThisMonth',
        'LastMonth',
        'ThisYear',
        'LastYear',
      ]),
    ],
    groups: [
      [2, 'HELPDESK_SUPERVISOR', 'supervisor_id'],
      [3, 'HELPDESK_PRIORITY', 'priority_id'],
    ],
    viewAddress: '/app/helpdesks/helpdesk-view/',
    editAddress: '/app/helpdesks/helpdesk-edit/',
    addAddress: '/app/helpdesks/helpdesk-add',
    // Adding and editing hang on the same check, so whoever may change a team may also create one.
    mayAdd: () => this.helpdesk.canEditHelpdesk(),
    mayEdit: () => this.helpdesk.canEditHelpdesk(),
  };

  /**
   * The ticket list takes 0 as "no team" and then sets no team condition. A card uses the same
   * place in the address for its team, as in `/app/helpdesks/tickets/7`.
   */
  protected openAllTickets(): void {
    void this.router.navigateByUrl('/app/helpdesks/tickets/0');
  }
}
