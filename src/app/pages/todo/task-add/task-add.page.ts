/*
 * Notes a new task in a sheet and closes with `{ save: true }` once it is stored. `save` locks the
 * sheet, lets the action runner check, create and perhaps open the task, and unlocks it again if
 * that didn't succeed. `create` turns the plain memo into HTML and a short name and clears the
 * form after the server has answered. The text box is focused on opening, and the sheet is padded
 * at the bottom by the height that an on-screen keyboard covers.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import { htmlOfText } from '@core/tools/plain-text';
import { shortName } from '@data/todo/memo';
import { IN_PROCESS, type Task } from '@data/todo/todo.models';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { injectForm } from '@ui/forms/form/form-state';
import { FormComponent } from '@ui/forms/form/form.component';
import { LeftUnsavedComponent } from '@ui/forms/form/left-unsaved.component';
import { TODO } from '../addresses';

const NEW_TASK = {
  active: true,
  agreement_state_id: IN_PROCESS,
  message_follower_ids: false,
  message_ids: false,
  stage_id: false,
  open: true,
};

/** The sheet in which a task is noted: a memo, and another owner if need be. */
@Component({
  selector: 'app-task-add',
  imports: [FormComponent, IconComponent, LeftUnsavedComponent, TranslatePipe],
  templateUrl: './task-add.page.html',
  styleUrl: './task-add.page.css',
  host: { '[style.padding-bottom.px]': 'keyboardHeight()' },
})
export class TaskAddPage {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly odoo = inject(OdooProvider);
  private readonly router = inject(Router);
  private readonly runner = injectActionRunner();
  private readonly confirm = inject(ConfirmService);

  /** The review that the task belongs to. */
  readonly note = input<number | false>(false);

  private readonly box = viewChild.required<ElementRef<HTMLTextAreaElement>>('box');

  protected readonly showTaskUser = signal(false);
  protected readonly savingData = signal(false);
  /**
   * The task starts with the signed-in user as its owner. The sheet's name is a function because
   * `note` has no value from outside yet while fields are initialized.
   */
  protected readonly form = injectForm<Pick<Task, 'memo' | 'user_id'>>(
    { memo: { kind: 'own' }, user_id: { kind: 'one', label: 'TODO_REVIEW_OWNER', model: 'res.users' } },
    { start: { user_id: this.odoo.getContext().uid }, sheet: () => `task of ${this.note()}` },
  );
  protected readonly memo = computed(() => this.form.values()?.memo || '');
  protected readonly keyboardHeight = injectKeyboardHeight();

  constructor() {
    afterNextRender(() => {
      this.focus();
      // Focused a second time when Ionic reports the sheet as presented, since the first call can
      // come while it is still opening. `once` removes the listener afterwards.
      this.sheet()?.addEventListener('ionModalDidPresent', () => this.focus(), { once: true });
    });
  }

  protected toggleOwner(): void {
    this.showTaskUser.update((isShown) => !isShown);
    // Hiding the owner field returns the cursor to the memo; showing it leaves the focus alone.
    if (!this.showTaskUser()) this.focus();
  }

  protected async save(andShow: boolean): Promise<void> {
    // A second tap during a save would create the task twice.
    if (this.savingData()) return;
    this.setSaving(true);
    const before = () => this.confirm.maySend(this.form.delivery);
    const leave = (id: number) => andShow && this.router.navigateByUrl(TODO.taskView + id);
    // On success the lock isn't lifted, as the sheet closes anyway; otherwise it opens up again
    // with the memo in place.
    if (await this.runner.run({ before, run: () => this.create(), leave })) closeSheet(this.host, { save: true });
    else this.setSaving(false);
  }

  private async create(): Promise<unknown> {
    const text = { memo: htmlOfText(this.memo()), name: shortName(this.memo(), '...') };
    // Later spreads win, so `text` must come last: it replaces the form's plain memo with the HTML
    // one. `note_id` is `false` for a task of no review.
    const values = { ...NEW_TASK, note_id: this.note(), ...this.form.allValues(), ...text };
    const id = await this.form.delivery.of(saved(this.odoo.objectSave('note.note', values)), this.form.sent());
    // Reached just after a successful save; a rejected one skips it and keeps what was typed.
    this.form.clear();
    return id;
  }

  /** Closed meanwhile, the sheet would take the memo along when the save fails. */
  private setSaving(isSaving: boolean): void {
    this.savingData.set(isSaving);
    const sheet = this.sheet();
    if (sheet) sheet.backdropDismiss = !isSaving;
  }

  private focus(): void {
    this.box().nativeElement.focus({ preventScroll: true });
  }

  private sheet(): HTMLIonModalElement | null {
    return this.host.closest('ion-modal');
  }
}

/** How much of the page the keyboard covers. The phone's shell shrinks the page instead; a browser doesn't. */
function injectKeyboardHeight() {
  const height = signal(0);
  const seen = window.visualViewport;
  // With a window 800 high and a visible part of 500 starting at 20, 280 are covered. When the
  // page is zoomed the visible part shrinks without a keyboard, so any scale but 1 counts as 0, as
  // does a browser without `visualViewport`.
  const measure = () => height.set(seen?.scale === 1 ? Math.max(0, innerHeight - seen.height - seen.offsetTop) : 0);
  // One signal for both listeners, so a single `abort` removes them with the component; on
  // `window.visualViewport` they would outlive it.
  const ended = new AbortController();
  for (const event of ['resize', 'scroll']) seen?.addEventListener(event, measure, { signal: ended.signal });
  inject(DestroyRef).onDestroy(() => ended.abort());
  return height.asReadonly();
}
