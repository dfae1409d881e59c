/*
 * Shows a team's supervisor, priority and members. The inherited page reads the team by the table,
 * and `members` then fetches the users' names in a second read, because the team holds only their
 * ids.
 */
import { Component, inject } from '@angular/core';
import { readRecords } from '@data/erp/read-records';
import { HelpdeskDataService } from '@data/helpdesk/helpdesk-data.service';
import { helpdeskViewModel, type Team } from '@data/helpdesk/helpdesk.models';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { NamesRowComponent } from '@ui/records/field-row/names-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';

/** One team with its members. */
@Component({
  selector: 'app-helpdesk-view',
  imports: [FieldRowComponent, NamesRowComponent, RecordTabDirective, RecordViewComponent],
  template: `
    <record-view heading="HELPDESK_TITLE_VIEW" [page]="this">
      <ng-template [recordTab]="table" let-team>
        <app-field-row label="HELPDESK_SUPERVISOR" [value]="team.supervisor_id" />
        <app-field-row label="HELPDESK_PRIORITY" [value]="team.priority_id" />
        <app-names-row label="HELPDESK_TEAM_MEMBERS" [of]="members" />
      </ng-template>
    </record-view>
  `,
})
export class HelpdeskViewPage extends RecordViewPage<Team> {
  private readonly helpdesk = inject(HelpdeskDataService);

  protected override readonly table: ViewTable<Team> = {
    model: 'helpdesk.team',
    fields: helpdeskViewModel,
    editAddress: '/app/helpdesks/helpdesk-edit/',
    // The same check as in the list of teams, so both screens agree on who may edit.
    mayEdit: () => this.helpdesk.canEditHelpdesk(),
  };

  /**
   * The inherited `view` is already set here, since the base class is constructed before this
   * field. The read relies on `member_ids` being among the fields read for the team, and
   * `exclude_rule` goes into the context of this one request only.
   */
  protected readonly members = this.view.related(({ member_ids }) =>
    readRecords<{ id: number; name: string }>(this.odoo, 'res.users', member_ids, ['name'], {
      context: { exclude_rule: true },
    }),
  );
}
