/*
 * Connects the generic record form with the notebook model and with an editor for its tasks. The
 * table tells the base page how to read, prefill and save, and NotebookLines holds the task rows
 * that the form treats as the field book_todo_ids. Tasks thus take two paths: typed ones wait in
 * the lines until the notebook is saved, while ticking or deleting a saved one calls the server at
 * once. After such calls the lines are patched, sorted or read again without touching the other
 * fields.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { OpeningState } from '@core/navigation/page-life';
import { OdooError } from '@core/server/failures';
import { isSavedId } from '@data/erp/relation-commands';
import { TodoDataService } from '@data/todo/todo-data.service';
import type { Notebook, TaskRow } from '@data/todo/todo.models';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { TODO } from '../addresses';
import { TaskRowComponent } from '../task-row/task-row.component';
import { injectTicking } from '../task-row/ticking';
import { deletion } from '../todo-list';
import { NotebookLines } from './notebook-lines';

const NEW_NOTEBOOK = { name: '', active: true, its_default: false, description: '<p>&nbsp;</p>' };

/** Creates or edits a notebook. New tasks are saved with it; saved ones are ticked and deleted at once. */
@Component({
  selector: 'app-notebook-edit',
  imports: [EditFieldsComponent, InfoBoxComponent, RecordEditComponent, TaskRowComponent, TranslatePipe],
  template: `
    <record-edit editTitle="NOTEBOOK_TITLE" [page]="this">
      <edit-fields />
      <label class="field">
        <small>{{ 'TODO_TASK_NEW' | translate }}</small>
        <textarea
          #box
          [style.min-height.lh]="3"
          enterkeyhint="enter"
          [placeholder]="'NOTEBOOKS_DESC_MSG' | translate"
          [readOnly]="edit.isSaving()"
          [value]="lines.entry()"
          (input)="textAreaEvent(box)"
        ></textarea>
      </label>
      <section after>
        <h2 class="item-header">{{ 'TODO_TASKS' | translate }}</h2>
        @for (task of lines.rows(); track task.id) {
          <todo-task-row
            [task]="task"
            [buttons]="task.typed ? ['remove'] : ['edit', 'remove']"
            (tick)="runner.run(tick, task)"
            (edit)="onClickEditTask(task)"
            (remove)="runner.run(remove, task)"
          />
        } @empty {
          <app-info-box iconName="information-circle-outline" [msgText]="'COMUN_LABEL_NODATALIST' | translate" />
        }
      </section>
    </record-edit>
  `,
  styleUrls: ['../../../../theme/erp/page-edit.css', '../../../../theme/erp/page-view.css', '../notebook-tasks.css'],
  styles: 'section .item-header { padding-top: 0; }',
})
export class NotebookEditPage extends RecordEditPage<Notebook> {
  private readonly todo = inject(TodoDataService);
  protected readonly runner = injectActionRunner();

  protected readonly lines: NotebookLines = new NotebookLines({
    // Evaluated when a task is entered, so it follows the responsible person chosen at that
    // moment. Without form values or a responsible person it falls back to uid.
    owner: () => (this.form.values()?.responsible_id || [this.uid])[0],
    // A notebook that is gone counts as one without tasks, so a reload then removes the saved rows
    // and keeps the typed ones.
    read: async () => (await this.todo.readNotebook(this.edit.id()))?.tasks ?? [],
  });

  protected override readonly table: EditTable<Notebook> = {
    model: 'note.book',
    read: (id) => this.read(id),
    // The spread gives each form its own object, so the shared constant stays as it is.
    defaults: () => ({ ...NEW_NOTEBOOK, responsible_id: this.uid }),
    form: {
      name: { kind: 'area', label: 'TODO_TASK_NAME', required: true },
      responsible_id: { kind: 'one', label: 'NOTEBOOKS_RESPONSIBLE', model: 'res.users', required: true, silent: true },
      book_todo_ids: { kind: 'lines', editor: this.lines },
    },
    savesOnlyComplete: true,
    // With an id the record is updated; without one it is created, and only then is the context
    // sent along.
    save: (values, id) =>
      id
        ? this.odoo.objectupdate('note.book', id, values)
        : this.odoo.objectSave('note.book', values, { context: { not_validate_text: true } }),
  };

  /**
   * A typed task has a temporary id, so no request is made for it. Its tick lives in the row and
   * reaches the server as the open value when the notebook is saved.
   */
  protected readonly tick = injectTicking(
    { setOpen: async (id, isOpen) => isSavedId(id) && this.todo.setOpen(id, isOpen) },
    {
      // The first argument finds the row by id, the second supplies the values to copy into it.
      show: (task) => this.lines.patch(task, task),
      settle: () => this.lines.orderTasks(),
      renew: () => this.lines.reload().catch(console.error),
    },
  );
  /**
   * For a typed task the callback yields false without a request. If the server fails to delete a
   * saved one, renewLines refreshes the rows and passes the failure on.
   */
  protected readonly remove = deletion<TaskRow>(
    this.lines,
    'TODO_TASK_MSG_DELETE',
    async (id) => isSavedId(id) && this.todo.deleteTask(id).catch((failure) => this.renewLines(failure)),
  );

  /** A changed form isn't read again, but one of its tasks may have been edited meanwhile. */
  protected override enter(opened?: OpeningState): void {
    super.enter(opened);
    // A new notebook has no id and so nothing to read. The reload renews the saved rows only,
    // which leaves typed tasks and the other changed fields alone.
    if (this.edit.id() && this.form.isChanged())
      this.lines.reload().catch((failure) => this.loading.showError(failure));
  }

  protected textAreaEvent(box: HTMLTextAreaElement): void {
    // The text may become a row here, which empties entry. Pressing Enter in an empty box leaves
    // entry at '' throughout, so the line break would stay visible without the reset below.
    this.lines.type(box.value);
    // Where it was empty before, the binding sees no change.
    if (!this.lines.entry()) box.value = '';
  }

  /**
   * Needs a saved id for the address, which is why the template offers typed tasks no edit button.
   */
  protected onClickEditTask({ id }: TaskRow): void {
    void this.router.navigateByUrl(TODO.taskEdit + id);
  }

  /** The task may be gone already, and others with it. */
  private async renewLines(failure: unknown): Promise<never> {
    // Only an answer of type OdooError leads to a reload. A failure of the reload itself is
    // swallowed, so that the user hears of the original one.
    if (failure instanceof OdooError) await this.lines.reload().catch(() => undefined);
    // Rethrowing keeps the deletion a failed one even when the reload went well.
    throw failure;
  }

  private async read(id: number): Promise<object | undefined> {
    const read = await this.todo.readNotebook(id);
    if (!read) return undefined;
    // The tasks move to book_todo_ids, the name under which the form knows the lines editor; under
    // their old name they wouldn't reach it.
    const { tasks, ...notebook } = read;
    return { ...notebook, book_todo_ids: tasks };
  }
}
