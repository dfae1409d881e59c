/*
 * Lists tasks as cards, with the orders, filters and groups the user can choose from. The address
 * decides the scope: one project, the user's own tasks for one customer, or everything. `table`
 * describes the list, `scope()` gives its basic condition and `withIcons()` adds the icons to the
 * rows before the cards get them. When a new task is added from here, `handOver()` passes the
 * project on to the form.
 */
import { Component, input } from '@angular/core';
import { idOf, type ScopeOf, type Scoped } from '@core/navigation/scope';
import type { Domain } from '@core/server/types';
import { DateTool } from '@core/tools/date-tool';
import { injectIconAddress } from '@data/erp/icon-address';
import { taskListModel, type TaskRow } from '@data/projects/projects.models';
import { dateFilter, dateFilters } from '@ui/records/record-list/date-filters';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { TaskCardComponent } from './task-card.component';

/**
 * Shared by the filters for planned and overdue tasks, which each add their own condition on the
 * deadline. All three must then hold. The categories are compared as text, so they stay in quotes.
 */
const OPEN_STAGES: Domain = [
  ['stage_id.category', 'in', ['1', '2']],
  ['probability', '!=', 100],
];

/** The tasks of a project, the user's tasks for a customer, or all tasks. */
@Component({
  selector: 'app-task-list',
  imports: [RecordCardDirective, RecordListComponent, TaskCardComponent],
  template: `
    <record-list heading="TASKS_TITLE" [page]="this">
      <ng-template [recordCard]="table" let-task let-grouped="grouped">
        <task-card [task]="task" [grouped]="grouped" (view)="openRecord(task.id)" (edit)="editRecord(task.id)" />
      </ng-template>
    </record-list>
  `,
})
export class TaskListPage extends RecordListPage<TaskRow> implements Scoped<'/app/projects/tasks/0'> {
  /**
   * Obtained in a field initialiser, where Angular still allows injection; `withIcons()` then
   * calls it for each task.
   */
  private readonly iconAddress = injectIconAddress();

  /** The project's id from the address; 0 stands for no single project. */
  readonly pid = input.required<string>();
  /**
   * Counts only when `pid` names no project; see `scope()`.
   */
  readonly client = input(undefined, { transform: idOf });

  protected override readonly table: ListTable<TaskRow> = {
    model: 'project.task',
    fields: taskListModel,
    // Reads the inputs at the moment of the call, so a changed project or customer is taken into
    // account.
    domain: () => this.scope(),
    // Runs over a whole batch of rows and returns a new array.
    prepare: (tasks) => tasks.map((task) => this.withIcons(task)),
    orders: [
      [1, 'PROJECT_FILTER_MORERECENT', 'date_end DESC'],
      [2, 'PROJECT_FILTER_LESSRECENT', 'date_end ASC'],
      [3, ['TASK_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
      [4, ['TASK_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
      [5, 'TASK_ORDERBY_STAGE_AZ', 'stage_id ASC'],
      [6, 'TASK_ORDERBY_STAGE_ZA', 'stage_id DESC'],
    ],
    // A function, so that the user's id and the present day are read when the filters are asked
    // for. Every entry starts with its own number. The four periods counted from 17 take up 17 to
    // 20, which is why the next call starts at 21; a fifth period there would need a later start
    // for the second call. Planned and overdue compare strictly, with `>` and `<`, so a deadline
    // equal to the day they compare with falls into neither.
    filters: () => [
      [2, 'PROJECT_FILTER_MY_TASKS', [['user_id', '=', this.uid]]],
      [3, 'PROJECT_FILTER_UNASSIGNED', [['user_id', '=', false]]],
      [4, 'PROJECT_FILTER_SUBTASKS', [['task_parent_id', '!=', false]]],
      [
        5,
        'PROJECT_FILTER_MAINTASKS',
        [
          ['task_parent_id', '=', false],
          ['task_count', '!=', 0],
        ],
      ],
      [6, 'PROJECT_FILTER_PLANNED_HOURS', [['expected_hour', '!=', 0]]],
      [7, 'PROJECT_FILTER_NEW', [['stage_id.sequence', '<=', 1]]],
      [8, 'PROJECT_FILTER_UNCLOSED', [['probability', '<', 100]]],
      [9, 'PROJECT_FILTER_CLOSED', [['stage_id.probability', '=', 100]]],
      [10, 'PROJECT_FILTER_UNREAD_MESSAGES', [['message_needaction', '=', true]]],
      [11, 'PROJECT_FILTER_ARCHIVED', [['active', '=', false]]],
      dateFilter(12, 'Today', { time: 'date_end' }, 'PROJECT_FILTER_TASK_TODAY'),
      dateFilter(13, 'ThisWeek', { time: 'date_end' }, 'PROJECT_FILTER_TASK_WEEK'),
      dateFilter(14, 'ThisMonth', { time: 'date_start' }, 'PROJECT_FILTER_TASK_MONTH'),
      [15, 'PROJECT_FILTER_TASK_PLANNED', [...OPEN_STAGES, ['date_deadline', '>', DateTool.getThisDayNoHour()]]],
      [16, 'PROJECT_FILTER_TASK_OVERDUE', [...OPEN_STAGES, ['date_deadline', '<', DateTool.getThisDayNoHour()]]],
      ...dateFilters(17, { time: 'date_start' }, ['LastWeek', 'Last7Day', 'LastMonth', 'Last30Day']),
      ...dateFilters(21, { time: 'date_start' }, ['ThisYear', 'LastYear', 'Last365Day']),
    ],
    groups: [
      [2, 'PROJECT_TITLE', 'project_id'],
      [3, 'PROJECT_FILTER_MAINTASKS', 'task_parent_id'],
      [4, 'PROJECT_GROUP_TYPE', 'type_id'],
      [5, 'PROJECT_GROUP_PROJECT_TYPE', 'project_type_id'],
      [6, 'PROJECT_GROUP_PRIORITY', 'priority_id'],
      [7, 'PROJECT_GROUP_CUSTOMER', 'partner_id'],
      [8, 'PROJECT_GROUP_DEADLINE', 'date_deadline'],
      [9, 'PROJECT_GROUP_STARTING_DATE', 'date_start'],
      [10, 'PROJECT_GROUP_ENDING_DATE', 'date_end'],
      [11, 'PROJECT_GROUP_PROGRESS', 'probability'],
      [12, 'PROJECT_GROUP_TASK', 'name'],
      [13, 'PROJECT_GROUP_REPORTER', 'create_uid'],
      [14, 'PROJECT_GROUP_ASSIGNED_TO', 'user_id'],
      [15, 'PROJECT_GROUP_STAGE', 'stage_id'],
      [16, 'TASK_COMPANY', 'company_id'],
      [17, 'PROJECT_GROUP_LAST_MESSAGE', 'message_last_post:week'],
    ],
    viewAddress: '/app/projects/task-view/',
    editAddress: '/app/projects/task-edit/',
    addAddress: '/app/projects/task-add',
  };

  /** The task's form offers this project only. */
  protected override handOver(): ScopeOf<'/app/projects/task-add'> {
    // `pid` is text from the address and is turned into an id first. The task form takes it as its
    // `project_id` input, where it both limits and preselects the project.
    return { project_id: idOf(this.pid()) };
  }

  /**
   * The project wins over the customer. With `pid` "12" the result is `project_id = 12`, whatever
   * `client` says. With `pid` "0", client 5 and user 3 it is `partner_id = 5` and `user_id = 3`,
   * so a customer's list shows only the user's own tasks. With neither, the empty domain leaves
   * the list unlimited.
   */
  private scope(): Domain {
    const project = idOf(this.pid());
    if (project) return [['project_id', '=', project]];
    if (!this.client()) return [];
    return [
      ['partner_id', '=', this.client()],
      ['user_id', '=', this.uid],
    ];
  }

  /**
   * Returns a copy with two more fields and leaves the row it was given unchanged.
   */
  private withIcons(task: TaskRow): TaskRow {
    return {
      ...task,
      img_priority: this.iconAddress('project.task.priority', task.priority_id, task),
      img_type: this.iconAddress('project.task.type2', task.type_id, task),
    };
  }
}
