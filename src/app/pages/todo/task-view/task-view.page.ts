/*
 * Shows a single to-do task on a read-only page. The table tells the inherited page how to read
 * the record and what to use as its title and badge, while the template adds the rows of its tab.
 * The page hands itself to the record view, which renders that tab with the task. Rows for the
 * review, the project and the project task appear only where the task has them.
 */
import { Component, inject } from '@angular/core';
import { taskText } from '@data/todo/memo';
import { TodoDataService } from '@data/todo/todo-data.service';
import { stageTone, type Task } from '@data/todo/todo.models';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { TODO } from '../addresses';

/** One to-do task: what it says, whose it is, and where it came from or went. */
@Component({
  selector: 'app-task-view',
  imports: [FieldRowComponent, RecordTabDirective, RecordViewComponent],
  template: `
    <record-view heading="TODO_TASK" [page]="this">
      <ng-template [recordTab]="table" let-task>
        <app-field-row label="TODO_REVIEW_OWNER" [value]="task.user_id" />
        @if (task.note_id) {
          <app-field-row label="TODO_REVIEW" [value]="task.note_id" [view]="reviewAddress" />
        }
        @if (task.project_id) {
          <app-field-row label="TODO_TASK_PROJECT" [value]="task.project_id" />
        }
        @if (task.task_id) {
          <app-field-row label="TODO_TASK" [value]="task.task_id" />
        }
      </ng-template>
    </record-view>
  `,
})
export class TaskViewPage extends RecordViewPage<Task> {
  private readonly todo = inject(TodoDataService);

  protected override readonly table: ViewTable<Task> = {
    model: 'note.note',
    // An arrow function keeps this bound to the page when the read is called through the table.
    read: (id) => this.todo.readTask(id),
    title: taskText,
    // The stage is a pair of id and name: [2, 'Done'] gives code 2, text 'Done' and the tone for
    // '2', as stageTone is given a string. Without a stage the falsy value itself is returned, so
    // no badge is built.
    badge: ({ agreement_state_id: stage }) =>
      stage && { code: stage[0], text: stage[1], tone: stageTone(String(stage[0])) },
    editAddress: TODO.taskEdit,
  };

  /**
   * Makes the address available to the template, where only the review's row is given one to open.
   */
  protected readonly reviewAddress = TODO.reviewView;
}
