import { Component, computed, inject, linkedSignal } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { goOnAfter } from '@core/server/failures';
import { saved } from '@core/server/results';
import type { Domain } from '@core/server/types';
import { htmlOfText, textOfHtml } from '@core/tools/plain-text';
import { serverValues, withoutName } from '@data/erp/relation-commands';
import { shortName } from '@data/todo/memo';
import { TodoDataService } from '@data/todo/todo-data.service';
import type { Task } from '@data/todo/todo.models';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { TabPanelDirective } from '@ui/basics/tabs/tab-panel.directive';
import { TabRowComponent } from '@ui/basics/tabs/tab-row.component';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import type { Field } from '@ui/forms/form/form-fields';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { TODO } from '../addresses';

const ADMINISTRATOR = 1;
/** The security group of those who may answer for a project. */
const PROJECT_LEADERS = 66;

/** The two ways to project work: the fields of each, how many of the first it needs, the server's button, and its work. */
const CARDS = {
  create: {
    fields: ['new_project_name', 'new_project_key', 'project_user_id'],
    needs: 3,
    method: 'create_project',
    makes: 'project_id',
  },
  select: { fields: ['project_id', 'user_task_id', 'task_type_id'], needs: 2, method: 'create_task', makes: 'task_id' },
} as const;
type Card = keyof typeof CARDS;

/** Edits a to-do task, and has the server make a project and a project task of it. */
@Component({
  selector: 'app-task-edit',
  imports: [
    EditFieldsComponent,
    IconComponent,
    RecordEditComponent,
    RouterLink,
    TabPanelDirective,
    TabRowComponent,
    TranslatePipe,
  ],
  templateUrl: './task-edit.page.html',
  styleUrls: ['../../../../theme/erp/page-view.css', './task-edit.page.css'],
})
export class TaskEditPage extends RecordEditPage<Task> {
  private readonly todo = inject(TodoDataService);
  private readonly runner = injectActionRunner();

  protected override readonly table: EditTable<Task> = {
    model: 'note.note',
    read: (id) => this.read(id),
    look: (id) => this.read(id),
    form: {
      memo: { kind: 'html', label: 'TODO_TASK', required: true, rows: 3 },
      user_id: { kind: 'one', label: 'TODO_REVIEW_OWNER', model: 'res.users' },
      agreement_state_id: { kind: 'one', label: 'TODO_STAGE', model: 'note.agreement.state' },
      new_project_name: { kind: 'text', label: 'TODO_TASK_PROJECT', placeholder: 'TODO_TASK_PROJECT_NEW' },
      new_project_key: {
        kind: 'text',
        label: 'TODO_TASK_PROJECT_ID',
        note: ({ new_project_key }) => /[^a-z]/.test(new_project_key || '') && 'TODO_TASK_PROJECT_ID_HINT',
        noteColor: 'danger',
      },
      project_user_id: this.anyOf('res.users', 'NOTEBOOKS_RESPONSIBLE', [
        ['id', '!=', ADMINISTRATOR],
        ['groups_id', 'in', PROJECT_LEADERS],
      ]),
      project_id: { kind: 'one', label: 'TODO_TASK_PROJECT', model: 'project.project', clearable: true },
      user_task_id: this.anyOf('res.users', 'NOTEBOOKS_RESPONSIBLE'),
      task_type_id: this.anyOf('project.task.type2', 'TODO_TASK_TYPE', [['for_to_do', '=', true]]),
      task_id: { kind: 'one', label: 'TODO_TASK', locked: true },
    },
    savesOnlyComplete: true,
    toSave: (values, { memo }) => ('memo' in values ? { ...values, name: shortName(textOfHtml(memo)) } : values),
  };

  protected readonly reviewAddress = TODO.reviewView;
  protected readonly cards = [
    ['create', 'TODO_TASK_PROJECT_CREATE'],
    ['select', 'TODO_TASK_PROJECT_SELECT_NEW'],
  ] as const;
  /** A project that was made meanwhile shows at once. */
  protected readonly project_tabs = linkedSignal<unknown, Card>({
    source: () => this.linked('project_id'),
    computation: (project, before) => (project && before?.source !== undefined ? 'select' : 'create'),
  });
  protected readonly canCreate = computed(() => {
    const { fields, needs } = CARDS[this.project_tabs()];
    const isIdle = !this.runner.isBusy() && !this.edit.isSaving() && !this.edit.failed();
    return isIdle && fields.slice(0, needs).every((name) => this.form.values()?.[name]);
  });

  /** A save may write a project too, over the one that is being made. */
  override async onClickSave(): Promise<void> {
    if (!this.runner.isBusy()) await super.onClickSave();
  }

  protected project_tabs_Changed(card: Card): void {
    if (card === 'create' && this.project_tabs() !== card) this.form.set({ new_project_name: '', new_project_key: '' });
    this.project_tabs.set(card);
  }

  protected createProjectWork(): void {
    void this.runner.run({ run: () => this.create(this.project_tabs()) });
  }

  private async create(card: Card): Promise<void> {
    const { fields, method, makes } = CARDS[card];
    const id = this.edit.id();
    const given = fields.map((name) => [name, this.form.values()?.[name]]).filter(([, value]) => value);
    await saved(this.odoo.objectupdate('note.note', id, serverValues(Object.fromEntries(given))));
    // The new project takes the place of one that was chosen, also where nobody hears that it was made.
    if (makes === 'project_id') this.form.forgetChange(makes);
    const before = this.linked(makes);
    const failures: unknown[] = [];
    await this.todo.createProjectWork(method, id).catch((failure) => {
      goOnAfter(failure);
      failures.push(failure);
    });
    // Only the record tells what was made: the answer may be lost, here or at an earlier try.
    await this.edit.load();
    if (failures.length && !this.edit.failed() && this.linked(makes) === before) throw failures[0];
  }

  private async read(id: number): Promise<Task | undefined> {
    const task = await this.todo.readTask(id);
    if (!task) return undefined;
    const { memo, name, new_project_name, new_project_key } = task;
    const texts = { new_project_name: new_project_name || '', new_project_key: new_project_key || '' };
    return { ...task, ...texts, memo: memo || htmlOfText(name || '') };
  }

  /** The project or the task that the to-do task had when it was read. */
  private linked(name: 'project_id' | 'task_id'): unknown {
    return withoutName(this.form.readValue(name));
  }

  /** A choice that also offers what the server's rules would hide from the user. */
  private anyOf(model: string, label: TextKey, domain: Domain = []): Field<Task, 'one'> {
    const choices = () => this.todo.choices(model, domain, { exclude_rule: true });
    return { kind: 'one', label, model, choices, clearable: true };
  }
}
