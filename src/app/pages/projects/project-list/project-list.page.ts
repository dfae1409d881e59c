/*
 * Lists projects with their filters, orders and groupings, and leads from there to tasks, views
 * and forms. Nearly everything is declared in the table, which the base page and `record-list`
 * work from. Parts that depend on the user, the day or the client are functions, so they are
 * worked out when asked for and not when the page is built. Opened for a client, the list is
 * narrowed to that client's projects by a question to the server.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { idOf, type Scoped } from '@core/navigation/scope';
import type { Domain } from '@core/server/types';
import { DateTool } from '@core/tools/date-tool';
import { callButton, domainOf } from '@data/erp/button-call';
import { ProjectDataService } from '@data/projects/project-data.service';
import { projectListModel, type ProjectRow } from '@data/projects/projects.models';
import { dateFilters } from '@ui/records/record-list/date-filters';
import { flipping } from '@ui/records/record-list/flipping';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { ProjectCardComponent } from './project-card.component';

/** The projects that the user may read; a tap on one leads to its tasks. */
@Component({
  selector: 'app-project-list',
  imports: [ProjectCardComponent, RecordCardDirective, RecordListComponent, TranslatePipe],
  template: `
    <record-list heading="PROJECTS_TITLE" start="menu" [page]="this">
      <button type="button" class="button outline small" (click)="openAllTasks()">
        {{ 'TASKS_TITLE' | translate }}
      </button>
      <ng-template [recordCard]="table" let-project>
        <project-card
          [project]="project"
          [canEdit]="canEdit()"
          (open)="openScreen('/app/projects/tasks/' + project.id)"
          (view)="openRecord(project.id)"
          (edit)="editRecord(project.id)"
          (favorite)="act(favorite, project)"
        />
      </ng-template>
    </record-list>
  `,
})
export class ProjectListPage extends RecordListPage<ProjectRow> implements Scoped<'/app/projects/projects'> {
  private readonly projects = inject(ProjectDataService);

  /**
   * The client whose projects are wanted. If it is left out, the list isn't narrowed.
   */
  readonly client = input(undefined, { transform: idOf });

  /**
   * In orders, filters and groups the first entry is a number and the second a text key, or a pair
   * of them; the last says what to sort by, search for or group on.
   */
  protected override readonly table: ListTable<ProjectRow> = {
    model: 'project.project',
    counts: ['project.task'],
    // A task is late by the phone's day, here as in its own list.
    tz: Intl.DateTimeFormat().resolvedOptions().timeZone,
    fields: projectListModel,
    // Answers with a promise, because the client's domain may have to be fetched first.
    domain: () => this.scope(),
    // A project counts as a favorite if the user's id is among its `favorite_user_ids`.
    favorites: () => ['favorite_user_ids', 'in', this.uid],
    orders: [
      [1, 'PROJECT_FILTER_MORERECENT', 'date_start DESC'],
      [2, 'PROJECT_FILTER_LESSRECENT', 'date_start ASC'],
      [3, ['TASK_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
      [4, ['TASK_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
      [5, 'PROJECT_ORDERBY_TYPE_AZ', 'type_id ASC'],
      [6, 'PROJECT_ORDERBY_TYPE_ZA', 'type_id DESC'],
      [7, 'PROJECT_ORDERBY_WORKFLOW_AZ', 'workflow_id ASC'],
      [8, 'PROJECT_ORDERBY_WORKFLOW_ZA', 'workflow_id DESC'],
    ],
    // A function, so the user's id and today's date are current when the filters are built. In the
    // filter of upcoming contracts, '&' stands before the two conditions it joins: not cancelled,
    // and starting today or later. The entries written out here use numbers up to 9, and
    // `dateFilters` is given 20.
    filters: () => [
      [2, 'PROJECT_FILTER_HAVE_TASK', [['task_ids', '!=', false]]],
      [3, 'PROJECT_FILTER_START_DATE', [['date_start', '!=', false]]],
      [4, 'PROJECT_FILTER_END_DATE', [['date_end', '!=', false]]],
      [6, 'PROJECT_FOLLOWEDBYME', [['message_is_follower', '=', true]]],
      [7, 'PROJECT_FILTER_ARCHIVED', [['active', '=', false]]],
      [8, 'PROJECTS_MY', [['user_id', '=', this.uid]]],
      [
        9,
        'PROJECT_FILTER_UPCOMING_CONTRACTS',
        ['&', ['state', '!=', 'cancel'], ['date_start', '>=', DateTool.getThisDay()]],
      ],
      ...dateFilters(20, { day: 'date_start' }),
    ],
    groups: [
      [2, 'TASK_REASSIGN_RESPONSIBLE', 'user_id'],
      [3, 'PROJECT_GROUP_CUSTOMER', 'partner_id'],
      [4, 'PROJECT_GROUP_SUPERVISOR', 'supervisor'],
      [5, 'PROJECT_GROUP_TYPE', 'type_id'],
      [6, 'PROJECT_GROUP_WORKFLOW', 'workflow_id'],
      [7, 'PROJECT_GROUP_STARTING_DATE', 'date_start'],
      [8, 'PROJECT_GROUP_DATE_END', 'date_end'],
      [9, 'TASK_COMPANY', 'company_id'],
      [10, 'PROJECT_GROUP_PROJECTS_PER_DAY', 'date_start:day'],
      [11, 'PROJECT_GROUP_PROJECTS_PER_WEEK', 'date_start:week'],
      [12, 'PROJECT_GROUP_PROJECTS_PER_YEAR', 'date_start:year'],
    ],
    viewAddress: '/app/projects/project-view/',
    editAddress: '/app/projects/project-edit/',
    addAddress: '/app/projects/project-add',
    // Adding and editing hang on the same question, so whoever may do one may do the other.
    mayAdd: () => this.projects.canEditProject(),
    mayEdit: () => this.projects.canEditProject(),
  };

  /**
   * Ties the list, the field `is_favorite` and the server call together. The card's `favorite`
   * event runs it through `act`, with the project it was tapped on. It needs `this.list`, which
   * the base class has set by the time this line runs.
   */
  protected readonly favorite = flipping<ProjectRow>(this.list, 'is_favorite', (id) =>
    this.projects.toggleFavorite(id),
  );

  protected openAllTasks(): void {
    // The 0 stands where a tap on a card puts the project's id, so this opens the same screen
    // without naming a project.
    void this.router.navigateByUrl('/app/projects/tasks/0');
  }

  /**
   * Lets the server say which projects belong to the client, instead of repeating that rule here.
   * It calls `action_view_project` on the partner, as a button would, and takes the domain out of
   * the answer.
   */
  private async scope(): Promise<Domain> {
    const client = this.client();
    // Without a client the domain is empty, which matches everything the user may read, and no
    // call is made. With client 42, the button is called for partner 42 and its domain becomes the
    // list's.
    return client ? domainOf(await callButton(this.odoo, 'res.partner', 'action_view_project', client)) : [];
  }
}
