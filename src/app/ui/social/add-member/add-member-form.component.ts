/*
 * Lets an administrator pick a user and a role in a sheet and passes both ids to a submission
 * function that the parent supplies. The form's state drives the sheet: confirming is disabled
 * until the form is complete and while the runner is busy, and the fields are inert during saving.
 * A confirmation becomes one action for the runner, made of the submission and of the closing of
 * the sheet.
 */
import { Component, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { IdNamePair } from '@core/server/types';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { everyName } from '@ui/forms/form/form-fields';
import { injectForm } from '@ui/forms/form/form-state';
import { FormComponent } from '@ui/forms/form/form.component';

/** Makes a user a member. It has succeeded unless it rejects. */
export type MemberSubmission = (userId: number, roleId: number) => Promise<unknown>;

/** The sheet in which an administrator chooses a user and a role. A refusal leaves it open with both. */
@Component({
  selector: 'add-member-form',
  imports: [FormComponent, SheetComponent, TranslatePipe],
  template: `
    <app-sheet
      [title]="'MEMBERS_ADD' | translate"
      [cancelLabel]="'COMUN_BTN_CANCEL' | translate"
      [confirmLabel]="'MESSENGE_CHANNEL_NEWMEMBERS' | translate"
      [confirmDisabled]="!form.isComplete() || runner.isBusy()"
      (confirm)="onClick_Next()"
    >
      <app-form [state]="form" [inert]="form.isSaving()" />
    </app-sheet>
  `,
  styles: ':host { display: contents; }',
})
export class AddMemberFormComponent {
  /**
   * Where `closeSheet` starts: it climbs from this element to the `ion-modal` around it.
   */
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly runner = injectActionRunner();

  /** The id of what the user becomes a member of. */
  readonly group = input.required<number>();
  readonly submission = input.required<MemberSubmission>();

  protected readonly form = injectForm<{ members: IdNamePair; rol: IdNamePair }>(
    {
      members: {
        kind: 'one',
        label: 'MEMBER_TITLE',
        required: true,
        silent: true,
        model: 'res.users',
        // Takes the id `uid` out of the choice: with uid 7 the condition reads id != 7.
        search: ({ uid }) => ({ ...everyName([['id', '!=', uid]]), context: { tz: false, perm_action: 'all_users' } }),
      },
      rol: {
        kind: 'one',
        label: 'MEMBER_ROLE',
        required: true,
        silent: true,
        model: 'generic.group.member.role',
        // Every kind of group takes these roles.
        search: () => ({ ...everyName([['group_type', '=', 'group']]), context: { tz: false } }),
      },
    },
    { start: {}, sheet: () => `member of ${this.group()}` },
  );

  /**
   * An incomplete form ends here without a request. Each value is a pair of id and name, so [7,
   * 'Ana'] and [2, 'Socio'] submit 7 and 2.
   */
  protected onClick_Next(): void {
    const { members, rol } = this.form.values() ?? {};
    if (!members || !rol) return;
    const addition = {
      run: async () => {
        // Must be awaited before `markSaved`: a rejection then skips that step, and the form
        // doesn't count as saved.
        await this.form.delivery.of(this.submission()(members[0], rol[0]), this.form.sent());
        this.form.markSaved();
      },
      // Dismisses without a result, so the opener gets undefined, just as when the user leaves the
      // sheet.
      leave: () => closeSheet(this.host),
    };
    void this.runner.run(addition, { id: this.group() }, { table: { model: 'generic.group' } });
  }
}
