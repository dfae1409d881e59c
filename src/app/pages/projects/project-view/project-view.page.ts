/*
 * Shows a single project as rows of fields, with its messages, and leads to the edit page when the
 * user may change it. The page mostly describes itself: `table` names the model, the fields and
 * the edit address, and the template hands the whole page to `record-view`. The project that is
 * read comes back to the `recordTab` template as `project`, where each row takes one field of it.
 * The names of the members need a second read, which hangs on the same record.
 */
import { Component, inject } from '@angular/core';
import { readRecords } from '@data/erp/read-records';
import { ProjectDataService } from '@data/projects/project-data.service';
import { type Project, projectViewModel } from '@data/projects/projects.models';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { NamesRowComponent } from '@ui/records/field-row/names-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';

/** One project with its members and messages. */
@Component({
  selector: 'app-project-view',
  imports: [FieldRowComponent, NamesRowComponent, RecordTabDirective, RecordViewComponent],
  template: `
    <record-view heading="PROJECT_TITLE" [page]="this">
      <ng-template [recordTab]="table" let-project>
        <app-field-row label="PROJECT_MANAGER" [value]="project.user_id" />
        <app-field-row label="PROJECT_TYPE" [value]="project.type_id" />
        <app-field-row label="PROJECT_GROUP_SUPERVISOR" [value]="project.supervisor" />
        <app-field-row label="PROJECT_GROUP_WORKFLOW" [value]="project.workflow_id" />
        <app-field-row label="CRM_COMUN_CLIENT" [value]="project.partner_id" view="/app/sales/client-view/" />
        <div class="pair">
          <app-field-row label="PROJECT_GROUP_STARTING_DATE" format="YYYY-MM-DD" [value]="project.date_start" />
          <app-field-row label="PROJECT_GROUP_DATE_END" format="YYYY-MM-DD" [value]="project.date_end" />
        </div>
        <app-field-row label="TASK_COMPANY" [value]="project.company_id" />
        <app-field-row
          label="PROJECT_DISABLE_TRACKING"
          type="yes-no"
          [value]="project.restrict_automatic_task_follow"
        />
        <app-names-row label="PROJECT_FAVORITE_USERS" [of]="members" />
        <app-field-row label="PROJECT_DESCRIPTION" type="html" [value]="project.notes" />
      </ng-template>
    </record-view>
  `,
})
export class ProjectViewPage extends RecordViewPage<Project> {
  private readonly projects = inject(ProjectDataService);

  protected override readonly table: ViewTable<Project> = {
    model: 'project.project',
    fields: projectViewModel,
    hasMessages: true,
    editAddress: '/app/projects/project-edit/',
    // Given as a function, so the right to edit is asked for when it is called and not once while
    // the page is being built.
    mayEdit: () => this.projects.canEditProject(),
  };

  /**
   * The project holds only the ids of these users, so their names are read from `res.users`, with
   * no other fields than `id` and `name`. `view` and `odoo` are inherited and therefore already
   * set when this field is initialised. The template passes `members` itself to the names row, not
   * a finished list.
   */
  protected readonly members = this.view.related(({ favorite_user_ids }) =>
    readRecords<{ id: number; name: string }>(this.odoo, 'res.users', favorite_user_ids, ['id', 'name']),
  );
}
