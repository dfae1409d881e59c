/*
 * Describes the form for adding or changing a project; the base page and `record-edit` do the work
 * from the table. Three of its fields choose people, and they share one description that limits
 * the choice to colleagues. It is made into a search with the id and company of whoever fills in
 * the form. For a new project the defaults come from the project service.
 */
import { Component, inject } from '@angular/core';
import type { Domain } from '@core/server/types';
import { ProjectDataService } from '@data/projects/project-data.service';
import { type Project, projectEditModel } from '@data/projects/projects.models';
import { type Asker, everyName } from '@ui/forms/form/form-fields';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';

/** Everyone else of the user's company. */
const colleagues = ({ uid, company }: Asker<Project>): Domain => [
  ['id', '!=', uid],
  ['company_ids', '=', [company]],
];
/**
 * All three conditions must hold: marked as a customer, without a parent, and without a user. That
 * leaves out, for instance, a contact person filed under a company.
 */
const customers: Domain = [
  ['customer', '=', true],
  ['parent_id', '=', false],
  ['user_ids', '=', false],
];
/**
 * A base to be spread into fields that choose a person, each adding its own label. `as const`
 * keeps `kind` as the literal 'one', which the form's types need to tell the kinds apart.
 */
const colleague = {
  kind: 'one',
  model: 'res.users',
  needsUser: true,
  // Built for each asker, since the user's id and company aren't known when this file is loaded.
  search: (asker: Asker<Project>) => ({ ...everyName(colleagues(asker)), context: { exclude_rule: true } }),
} as const;

/** A new project, or changes to one. */
@Component({
  selector: 'app-project-edit',
  imports: [RecordEditComponent],
  template: `<record-edit editTitle="PROJECT_EDIT_TITLE" addTitle="PROJECT_ADD_TITLE" [page]="this" />`,
})
export class ProjectEditPage extends RecordEditPage<Project> {
  private readonly projects = inject(ProjectDataService);

  protected override readonly table: EditTable<Project> = {
    model: 'project.project',
    fields: projectEditModel,
    // The empty name comes after the spread and so wins over any default name. As the field is
    // required, the user has to give one.
    defaults: async () => ({ ...(await this.projects.getDefaultEditProject()), name: '' }),
    form: {
      name: { kind: 'text', label: 'CRM_COMUN_NAME', required: true },
      project_key: { kind: 'text', label: 'PROJECT_KEY', required: true },
      user_id: { ...colleague, label: 'PROJECT_MANAGER' },
      type_id: { kind: 'one', label: 'PROJECT_TYPE', model: 'project.type', required: true },
      supervisor: { ...colleague, label: 'PROJECT_GROUP_SUPERVISOR', recommended: true },
      workflow_id: { kind: 'one', label: 'PROJECT_GROUP_WORKFLOW', model: 'project.workflow', required: true },
      partner_id: {
        kind: 'one',
        label: 'PROJECT_GROUP_CUSTOMER',
        model: 'res.partner',
        // The same for everybody, so unlike the search for colleagues it needs nothing from the
        // asker.
        search: () => everyName(customers),
      },
      date_start: { kind: 'day', label: 'PROJECT_GROUP_STARTING_DATE', half: true },
      date_end: { kind: 'day', label: 'PROJECT_GROUP_DATE_END', half: true, start: 'date_start' },
      company_id: { kind: 'one', label: 'TASK_COMPANY', model: 'res.company' },
      restrict_automatic_task_follow: { kind: 'switch', label: 'PROJECT_DISABLE_TRACKING' },
      favorite_user_ids: {
        ...colleague,
        kind: 'several',
        label: 'PROJECT_FAVORITE_USERS',
        // Standing after the spread, this replaces the shared search as a whole, its context
        // included. For user 5 in company 2 the conditions are id != 5, company_ids = [2] and id
        // not in [5].
        search: (asker) => ({ args: [...colleagues(asker), ['id', 'not in', [asker.uid]]] }),
      },
      notes: { kind: 'html', label: 'PROJECT_DESCRIPTION', rows: 6 },
    },
  };
}
