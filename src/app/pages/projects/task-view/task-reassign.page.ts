/*
 * Lets the user pick a new person for a task, write a comment and send both. On opening, the form
 * is filled empty, and its choices are the people of the task's project. Confirming runs a fixed
 * chain: check the form, ask whether it may be sent, send it, then lock the button and close the
 * sheet. If the chain stops early the sheet stays open with what was typed.
 */
import { Component, ElementRef, inject, input, type OnInit, signal } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import type { Task } from '@data/projects/projects.models';
import { reassignTask } from '@data/projects/task-workflow';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { everyName } from '@ui/forms/form/form-fields';
import { injectForm } from '@ui/forms/form/form-state';
import { FormComponent } from '@ui/forms/form/form.component';

interface Reassignment {
  responsibleId: IdNamePair;
  responsibleComment: string;
}

/** The sheet that hands a task to somebody of its project, with a comment. */
@Component({
  selector: 'app-task-reassign',
  imports: [FormComponent, SheetComponent, TranslatePipe],
  template: `
    <app-sheet
      [title]="'TASK_REASSIGN' | translate"
      [confirmDisabled]="isSent() || !form.choices.of('responsibleId')"
      (confirm)="onClick_ReassignTask()"
    >
      <app-form [state]="form" [inert]="form.isSaving()" />
    </app-sheet>
  `,
  styles: 'app-form { overflow-y: auto; }',
})
export class TaskReassignPage implements OnInit {
  private readonly odoo = inject(OdooProvider);
  /**
   * Needed to tell `closeSheet` which sheet to close.
   */
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly runner = injectActionRunner();
  private readonly confirm = inject(ConfirmService);

  readonly data = input.required<Task>();

  /** The sheet takes a moment to close, in which a tap must not send it again. */
  protected readonly isSent = signal(false);
  /**
   * The key in the options contains the task's id, as in `reassign 42`, so forms for different
   * tasks are told apart.
   */
  protected readonly form = injectForm<Reassignment>(
    {
      responsibleId: {
        kind: 'one',
        label: 'TASK_REASSIGN_RESPONSIBLE',
        required: true,
        choices: () => this.get_responsiblelist(),
        // Picks nobody if the suggested person is not among the people offered.
        preselect: (people) => people.find(([id]) => id === this.suggested()),
      },
      responsibleComment: { kind: 'area', label: 'TASK_REASSIGN_COMMENT', required: true },
    },
    { sheet: () => `reassign ${this.data().id}` },
  );

  /**
   * Done here and not in the constructor, because `data` is a required input and cannot be read
   * before Angular has set it.
   */
  ngOnInit(): void {
    this.form.fill({});
  }

  protected async onClick_ReassignTask(): Promise<void> {
    const action = {
      // The form is checked first; if that fails, `maySend` is not asked at all.
      before: async () => (await this.form.check()) && this.confirm.maySend(this.form.delivery),
      run: () => this.form.delivery.of(this.send(), this.form.sent()),
    };
    // A falsy result means the task was not handed over, so the lines below are skipped and the
    // user can try again.
    if (!(await this.runner.run(action, this.data(), { table: { model: 'project.task' } }))) return;
    // Set before closing, so the button is already disabled while the sheet goes away.
    this.isSent.set(true);
    closeSheet(this.host);
  }

  private async get_responsiblelist(): Promise<IdNamePair[]> {
    // The project is a pair of id and name. A task without one has no group of people to choose
    // from, so the list is empty and the server isn't asked.
    const project = this.data().project_id;
    if (!project) return [];
    const search = { ...everyName([['projects', '=', [project[0]]]]), context: { exclude_rule: true } };
    return this.odoo.call<IdNamePair[]>('res.users', 'name_search', [], search);
  }

  /** Who has the task now, or else the user. */
  private suggested(): number | undefined {
    // With `user_id` as `[8, 'name']` the result is 8.
    const { user_id } = this.data();
    return user_id ? user_id[0] : this.odoo.getContext().uid;
  }

  /**
   * The cast relies on `before` having checked the form, as both fields are required.
   * `markSaved()` comes after the wait, so a failed call does not mark the form as saved.
   */
  private async send(): Promise<void> {
    const { responsibleId, responsibleComment } = this.form.values() as Reassignment;
    await reassignTask(this.odoo, this.data(), responsibleId[0], responsibleComment);
    this.form.markSaved();
  }
}
