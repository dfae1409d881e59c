import { Component, inject } from '@angular/core';
import { projectEditModel } from '@data/projects/projects.models';
import { ProjectDataService } from '@data/projects/project-data.service';
import { EditFieldComponent } from '@ui/records/record-edit/edit-field.component';
import { type EditTable, everyName, type LookupUser } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';

/** Everyone else of the user's company. */
const colleagues = ({ uid, company }: LookupUser) => [
  ['id', '!=', uid],
  ['company_ids', '=', [company]],
];
const customers = [
  ['customer', '=', true],
  ['parent_id', '=', false],
  ['user_ids', '=', false],
];

/** A new project, or changes to one. */
@Component({
  selector: 'app-project-edit',
  imports: [EditFieldComponent, RecordEditComponent],
  template: `
    <record-edit editTitle="PROJECT_EDIT_TITLE" addTitle="PROJECT_ADD_TITLE" [page]="this">
      <edit-field name="name" label="CRM_COMUN_NAME" />
      <edit-field name="project_key" label="PROJECT_KEY" />
      <edit-field name="user_id" label="PROJECT_MANAGER" />
      <edit-field name="type_id" label="PROJECT_TYPE" />
      <edit-field name="supervisor" label="PROJECT_GROUP_SUPERVISOR" />
      <edit-field name="workflow_id" label="PROJECT_GROUP_WORKFLOW" />
      <edit-field name="partner_id" label="PROJECT_GROUP_CUSTOMER" />
      <div class="pair">
        <edit-field name="date_start" label="PROJECT_GROUP_STARTING_DATE" />
        <edit-field name="date_end" label="PROJECT_GROUP_DATE_END" />
      </div>
      <edit-field name="company_id" label="TASK_COMPANY" />
      <edit-field name="restrict_automatic_task_follow" label="PROJECT_DISABLE_TRACKING" kind="switch" />
      <edit-field name="favorite_user_ids" label="PROJECT_FAVORITE_USERS" />
      <edit-field name="notes" label="PROJECT_DESCRIPTION" kind="area" />
    </record-edit>
  `,
})
export class ProjectEditPage extends RecordEditPage {
  private readonly projects = inject(ProjectDataService);

  protected override readonly table: EditTable = {
    model: 'project.project',
    fields: projectEditModel,
    defaults: async () => ({ ...(await this.projects.getDefaultEditProject()), name: '' }),
    required: ['name', 'type_id', 'project_key', 'workflow_id'],
    recommended: ['supervisor'],
    texts: ['notes'],
    dates: { date_start: 'day', date_end: 'day' },
    lookups: {
      type_id: { model: 'project.type' },
      partner_id: { model: 'res.partner', kwargs: () => everyName(customers) },
      workflow_id: { model: 'project.workflow' },
      company_id: { model: 'res.company' },
      user_id: {
        model: 'res.users',
        needsUser: true,
        kwargs: (user) => ({ ...everyName(colleagues(user)), context: { exclude_rule: true } }),
      },
      supervisor: {
        model: 'res.users',
        needsUser: true,
        kwargs: (user) => ({ name: '', args: colleagues(user), context: { exclude_rule: true }, limit: 0 }),
      },
      favorite_user_ids: {
        model: 'res.users',
        multiple: true,
        needsUser: true,
        kwargs: (user) => ({ args: [...colleagues(user), ['id', 'not in', [user.uid]]] }),
      },
    },
  };
}
