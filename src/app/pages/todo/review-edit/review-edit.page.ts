/*
 * Edits the minutes of a meeting on the inherited record form, which `table` configures. Two
 * fields change others when chosen: the group fills in the attendees, and the template brings a
 * title and a text, with a question first if that would overwrite something written by hand. The
 * task counts start from the form's values but are read separately after a task is added or the
 * page is entered again with unsaved changes, so that the form itself needn't be reloaded.
 * Failures of the template and count requests are shown, while a failed read of the group members
 * is kept quiet and tried again.
 */
import { Component, effect, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { OpeningState } from '@core/navigation/page-life';
import type { Pair, Text } from '@core/server/types';
import { withoutName } from '@data/erp/relation-commands';
import { titleFrom } from '@data/todo/memo';
import { TodoDataService } from '@data/todo/todo-data.service';
import { type Review, type ReviewCounts, reviewEditModel } from '@data/todo/todo.models';
import { isEmptyHtml } from '@ui/basics/html-view/empty-html';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { EditFieldComponent } from '@ui/forms/form/edit-field.component';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import { everyName, type Held } from '@ui/forms/form/form-fields';
import { RichTextComponent } from '@ui/forms/rich-text/rich-text.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { ReviewCountersComponent } from '../review-counters/review-counters.component';
import { openTaskAdd } from '../task-add/open-task-add';

/**
 * `its_minute: true` with `its_template: false` is the very pair that the reviews tab selects by,
 * so a new record turns up in that list.
 */
const NEW_REVIEW = {
  its_minute: true,
  name: '',
  its_template: false,
  message_follower_ids: false,
  message_ids: false,
  active: true,
  open: true,
  template_id: false,
  group_id: false,
};

/** Writes the minutes of a meeting: who met, what was said, and the tasks that were agreed. */
@Component({
  selector: 'app-review-edit',
  imports: [
    EditFieldComponent,
    EditFieldsComponent,
    IconComponent,
    RecordEditComponent,
    ReviewCountersComponent,
    RichTextComponent,
    TranslatePipe,
  ],
  template: `
    <record-edit editTitle="TODO_REVIEW" [page]="this">
      <edit-fields />
      @if (edit.id()) {
        <section class="view-item">
          <h2>{{ 'TODO_TASKS' | translate }}</h2>
          <todo-review-counters [review]="counts()">
            <button type="button" class="button outline small" (click)="onClick_AddTask()">
              <app-icon name="add" />
              {{ 'TODO_TASK_NEW' | translate }}
            </button>
          </todo-review-counters>
        </section>
      }
      @if (form.values(); as review) {
        <edit-field name="memo">
          <app-rich-text
            required
            [label]="'TODO_REVIEW_DESC' | translate"
            [placeholder]="'TODO_REVIEW' | translate"
            [value]="review.memo || ''"
            (valueChange)="form.change('memo', $event)"
          />
        </edit-field>
      }
    </record-edit>
  `,
  styleUrl: '../../../../theme/erp/page-view.css',
  styles:
    'section.view-item { padding-inline: 0; } button.small { gap: 0; padding-inline-start: var(--vq-space-1); white-space: nowrap; }',
})
export class ReviewEditPage extends RecordEditPage<Review> {
  private readonly todo = inject(TodoDataService);
  private readonly sheets = inject(SheetService);

  protected override readonly table: EditTable<Review> = {
    model: 'note.note',
    read: (id) => this.todo.readReview(id, reviewEditModel),
    defaults: () => ({ ...NEW_REVIEW, user_id: this.uid }),
    form: {
      name: { kind: 'area', label: 'TODO_TASK_NAME' },
      group_id: {
        kind: 'one',
        label: 'TODO_REVIEW_MANAGEMENT_GROUP',
        model: 'note.group',
        silent: true,
        asks: (review) => this.onChangeGroup(review),
      },
      attendees_ids: { kind: 'several', label: 'TODO_REVIEW_ASSISTANCE', model: 'res.users', silent: true },
      template_id: {
        kind: 'one',
        label: 'TODO_TEMPLATE',
        model: 'note.note',
        follows: ['group_id'],
        keeps: true,
        // Without a group the second condition becomes `['group_id', '=', false]`, which in Odoo
        // finds the templates that belong to no group, not all templates.
        search: ({ values }) =>
          everyName([
            ['its_template', '=', true],
            ['group_id', '=', withoutName(values.group_id) || false],
          ]),
        asks: (review) => this.changeTemplate(review),
      },
      memo: { kind: 'own', label: 'TODO_REVIEW_DESC', required: true, isFilled: (memo) => !isEmptyHtml(memo) },
    },
    savesOnlyComplete: true,
    // `values` is what will be sent, the second argument what the form holds. A title is made from
    // the memo if the held name is empty and the name or the memo is being sent. Sending just
    // `attendees_ids` therefore adds no name, even to an untitled review.
    toSave: (values, { name, memo }) =>
      name || !('name' in values || 'memo' in values) ? values : { ...values, name: titleFrom(memo || '') },
  };

  /**
   * Follows the form, yet can be written to: counts set by `updateDataTasks` stand until the id or
   * one of the form's two counts changes.
   */
  protected readonly counts = linkedSignal<ReviewCounts>(() => ({
    id: this.edit.id(),
    agreement_count: this.form.readValue('agreement_count') as number,
    pending_agreement_count: this.form.readValue('pending_agreement_count') as number,
  }));

  private members = this.readMembers();

  /** The template as it was before the present choice. */
  private template: Pair = false;
  /** The texts that templates gave. */
  private drawn: Partial<Review> = {};

  constructor() {
    super();
    // Effects run after the change that triggers them, not during it. This lag lets
    // `changeTemplate` still find the former template here.
    effect(() => (this.template = this.form.values()?.template_id ?? false));
  }

  protected override enter(opened?: OpeningState): void {
    super.enter(opened);
    // A changed form isn't read again.
    if (this.edit.id() && this.form.isChanged()) void this.updateDataTasks();
  }

  protected async onClick_AddTask(): Promise<void> {
    if (await openTaskAdd(this.sheets, this.edit.id())) await this.updateDataTasks();
  }

  private async updateDataTasks(): Promise<void> {
    try {
      const fields = ['agreement_count', 'pending_agreement_count'];
      const counts = await this.todo.readReview<ReviewCounts>(this.edit.id(), fields);
      // An answer without a record leaves the former counts on screen.
      if (counts) this.counts.set(counts);
    } catch (failure) {
      this.loading.showError(failure);
    }
  }

  /** The group's members take the place of the attendees. */
  private async onChangeGroup({ group_id }: Held<Review>): Promise<object | undefined> {
    // `undefined` means that the earlier read failed. A new one then starts and its promise
    // replaces the old, so a later choice can profit from it.
    const members = (await this.members) ?? (await (this.members = this.readMembers()));
    // No group, or one that isn't in the map, leaves the attendees as they are. A group listed
    // with no members gives an empty array, which is truthy and so clears them.
    const attendees_ids = group_id && members?.get(group_id[0]);
    return attendees_ids ? { attendees_ids } : undefined;
  }

  /** There is something that no template gave, nor this one. */
  private isWritten(text: 'name' | 'memo', given: Text): boolean {
    // If a template gave "Agenda" and the form still holds "Agenda", nothing counts as written;
    // changed to "Agenda 2", it does, unless the new template gives exactly that.
    const held = this.form.values()?.[text];
    return !isEmptyHtml(held) && held !== this.drawn[text] && held !== given;
  }

  private mayReplace(): Promise<boolean> {
    return this.confirm.ask(this.translate('TODO_TEMPLATE_MSG_REPLACE'));
  }

  private readMembers(): Promise<Map<number, number[]> | undefined> {
    // The failure becomes `undefined` here, since the promise may wait long before anybody awaits
    // it and would otherwise be reported as unhandled.
    return this.todo.groupMembers().catch(() => undefined);
  }

  /** A written title stays; a written overview gives way to the template's if its user agrees. */
  private async changeTemplate({ group_id = false, template_id }: Held<Review>): Promise<object | undefined> {
    // Taken before the first `await`: while the server answers, the effect can move `template` on
    // to the new choice, and there would be nothing to go back to.
    const before = this.template;
    const id = this.edit.id() || undefined;
    // A new review has no id, so the user's own id goes along; for a saved one `user_id` is
    // `false`.
    const given = { group_id, template_id, user_id: !id && this.uid };
    try {
      const { name, memo } = (await this.loading.during(this.todo.drawFromTemplate(id, given))) ?? {};
      // An unwanted or empty text leaves its key out altogether, so returning `texts` doesn't
      // blank the field.
      const texts = { ...(name && !this.isWritten('name', name) && { name }), ...(!isEmptyHtml(memo) && { memo }) };
      // A refusal puts the former template back and drops the new title too; `drawn` stays as it
      // was, because none of the texts was used.
      if (texts.memo && this.isWritten('memo', texts.memo) && !(await this.mayReplace()))
        return { template_id: before };
      // Merged, not replaced: if this template gives a memo but no name, the name drawn from an
      // earlier one is still known as not written by hand.
      this.drawn = { ...this.drawn, ...texts };
      return texts;
    } catch (failure) {
      this.loading.showError(failure);
      return undefined;
    }
  }
}
