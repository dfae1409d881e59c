/*
 * Describes the form for a task, both for a new one and for changes. `table` lists the fields and
 * where their choices come from, and `record-edit` gets the whole page to work with. A
 * `project_id` handed over by the task list narrows the projects on offer and picks that one
 * beforehand. A new task starts from the server's defaults, which `newTask()` adjusts first.
 */
import { Component, inject, input } from '@angular/core';
import { idOf, type Scoped } from '@core/navigation/scope';
import type { Domain } from '@core/server/types';
import { ProjectDataService } from '@data/projects/project-data.service';
import { type Task, taskEditModel } from '@data/projects/projects.models';
import { everyName } from '@ui/forms/form/form-fields';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';

/**
 * Both conditions must hold, since a server domain joins its entries with "and". `false` is how
 * the server writes an empty relation, so the second one keeps tasks that belong to no project.
 * The parent task is searched with this.
 */
const withoutProject: Domain = [
  ['id', '!=', false],
  ['project_id', '=', false],
];

/** A new task, or changes to one. */
@Component({
  selector: 'app-task-edit',
  imports: [RecordEditComponent],
  template: `<record-edit editTitle="TASK_EDIT_TITLE" addTitle="TASK_ADD_TITLE" [page]="this" />`,
})
export class TaskEditPage extends RecordEditPage<Task> implements Scoped<'/app/projects/task-add'> {
  /** The project whose list led here. */
  readonly project_id = input(undefined, { transform: idOf });

  private readonly projects = inject(ProjectDataService);

  protected override readonly table: EditTable<Task> = {
    model: 'project.task',
    fields: taskEditModel,
    // Called through an arrow function, because it needs the injected service and talks to the
    // server.
    defaults: () => this.newTask(),
    form: {
      name: { kind: 'text', label: 'CRM_COMUN_NAME', required: true },
      project_id: {
        kind: 'one',
        label: 'PROJECT_TITLE',
        model: 'project.project',
        required: true,
        // The domain is built at the time of the search, so it follows the current `project_id`.
        // The context is added beside what `everyName` returns.
        search: () => ({ ...everyName(this.offeredProjects()), context: { default_use_tasks: 1, exclude_rule: true } }),
        // Choices are pairs of id and name, and only the id is compared. Without a `project_id`
        // the comparison is with undefined, so no project is picked.
        preselect: (projects) => projects.find(([id]) => id === this.project_id()),
      },
      user_id: {
        kind: 'one',
        label: 'PROJECT_GROUP_ASSIGNED_TO',
        model: 'res.users',
        needsUser: true,
        // Narrows the people to the single id that the search is given as `uid`.
        search: ({ uid }) => ({
          ...everyName([['id', 'in', [uid]]]),
          context: { default_project_id: false, exclude_rule: true },
        }),
      },
      date_start: { kind: 'time', label: 'PROJECT_GROUP_DATE_START', format: 'DD-MM-YYYY' },
      expected_hour: { kind: 'number', label: 'TASK_EXPECTED_HOUR' },
      allow_sub_tasks: { kind: 'switch', label: 'TASK_ALLOW_SUBTASKS' },
      hour_cost: { kind: 'money', label: 'TASK_HOUR_COST', half: true },
      date_deadline: { kind: 'day', label: 'TASK_DATE_DEADLINE', format: 'DD-MM-YYYY', half: true },
      tag_ids: { kind: 'several', label: 'TASK_TAGS', model: 'project.tags' },
      date_end: { kind: 'time', label: 'PROJECT_GROUP_ENDING_DATE', format: 'DD-MM-YYYY', start: 'date_start' },
      task_parent_id: {
        kind: 'one',
        label: 'TASK_PARENT',
        model: 'project.task',
        search: () => everyName(withoutProject),
      },
      type_id: { kind: 'one', label: 'TASK_TYPE', model: 'project.task.type2', half: true },
      priority_id: { kind: 'one', label: 'TASK_PRIORITY', model: 'project.task.priority', half: true },
      free_invoice_task: { kind: 'switch', label: 'TASK_GENERATE_INVOICE' },
      description: { kind: 'html', label: 'PROJECT_DESCRIPTION', rows: 6 },
    },
  };

  /**
   * The order of the spread matters: `name` and `date_start` come after the server's values and so
   * win over them. `stage_id` is taken out first, or the spread would bring an empty one back in.
   * The first 16 characters of a start like `2030-05-04 14:37:52` are `2030-05-04 14:37`, and with
   * `:00` added it becomes `2030-05-04 14:37:00`. An empty start is passed on as it is.
   */
  private async newTask(): Promise<object> {
    const { stage_id, date_start, ...values } = await this.projects.getDefaultEditTask();
    return {
      ...values,
      name: '',
      // Without a project the server knows no stage; sent along, that would leave the task without one.
      ...(stage_id ? { stage_id } : {}),
      // Without seconds, as a picked end is: both may be the same minute.
      date_start: date_start && `${String(date_start).slice(0, 16)}:00`,
    };
  }

  /**
   * For project 7 this gives active projects with id 7, so at most one is offered. Without a
   * project every active one fits.
   */
  private offeredProjects(): Domain {
    const active: Domain = [['active', '=', true]];
    return this.project_id() ? [...active, ['id', '=', this.project_id()]] : active;
  }
}
