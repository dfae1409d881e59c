/*
 * Edits a helpdesk team by describing it: the table names the model, the fields, the starting
 * values and the form, and the inherited page works from that. Supervisor and members are both
 * chosen from the users, whom they get through `everybody`.
 */
import { Component, inject } from '@angular/core';
import type { IdNamePair } from '@core/server/types';
import { HelpdeskDataService } from '@data/helpdesk/helpdesk-data.service';
import { helpdeskEditModel, type Team } from '@data/helpdesk/helpdesk.models';
import { everyName } from '@ui/forms/form/form-fields';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';

/** A new team, or changes to one. */
@Component({
  selector: 'app-helpdesk-edit',
  imports: [RecordEditComponent],
  template: `<record-edit editTitle="HELPDESK_EDIT_TITLE" addTitle="HELPDESK_ADD_TITLE" [page]="this" />`,
})
export class HelpdeskEditPage extends RecordEditPage<Team> {
  private readonly helpdesk = inject(HelpdeskDataService);

  protected override readonly table: EditTable<Team> = {
    model: 'helpdesk.team',
    fields: helpdeskEditModel,
    // The name stands after the spread, so it starts empty even if the defaults bring one.
    defaults: async () => ({ ...(await this.helpdesk.getDefaultEditHelpdesk()), name: '' }),
    form: {
      name: { kind: 'text', label: 'CRM_COMUN_NAME', required: true },
      supervisor_id: { kind: 'one', label: 'HELPDESK_SUPERVISOR', model: 'res.users', choices: () => this.everybody() },
      priority_id: { kind: 'one', label: 'HELPDESK_PRIORITY', model: 'helpdesk.priority' },
      description: { kind: 'html', label: 'HELPDESK_PUBLIC_DESC', rows: 6 },
      member_ids: {
        kind: 'several',
        heading: 'HELPDESK_TEAM_PRODUCTIVITY',
        label: 'HELPDESK_TEAM_MEMBERS',
        model: 'res.users',
        choices: () => this.everybody(),
        note: 'HELPDESK_TEAM_MEMBERS_DESC',
        noteColor: 'medium',
      },
    },
  };

  /**
   * Holds a promise only while a request is under way.
   */
  private asking?: Promise<IdNamePair[]>;

  /** The list of all users is long: the two fields share one answer. */
  private everybody(): Promise<IdNamePair[]> {
    // `??=` sends a request only if none is running; a second caller gets the same promise, and
    // with it the same failure. `finally` clears the field after success and failure alike, so a
    // failed answer is not kept and the next caller asks afresh.
    return (this.asking ??= this.odoo
      .call<IdNamePair[]>('res.users', 'name_search', [], everyName())
      .finally(() => (this.asking = undefined)));
  }
}
