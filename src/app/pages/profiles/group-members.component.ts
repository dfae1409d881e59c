/*
 * Lists the members of the given group and, if the parent allows it, shows a button that opens a
 * wizard for adding one. Both inputs are required, so each page has to decide for itself who may
 * add members.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { GroupProfile } from '@data/directory/business.models';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { MembersItemListComponent } from '@ui/social/cards/members-item-list.component';

/** A group's members, and for its administrators the way to add one. */
@Component({
  selector: 'group-members',
  imports: [IconComponent, MembersItemListComponent, TranslatePipe],
  template: `
    @if (showAddMember()) {
      <button type="button" class="button outline small" (click)="addMembers()">
        <app-icon name="users-custom" />
        {{ 'MEMBERS_ADD' | translate }}
      </button>
    }
    <members-item-list accordeon hasLoadList [itemsList]="group().member_ids" />
  `,
  styles: ':host { display: block; } .button { margin-top: var(--vq-space-3); }',
})
export class GroupMembersComponent {
  private readonly sheets = inject(SheetService);

  readonly group = input.required<GroupProfile>();
  readonly showAddMember = input.required<boolean>();

  protected addMembers(): void {
    // Imported on the click, so that the wizard loads only for those who use it.
    const load = () =>
      import('@ui/social/add-member/genericgroup-wizard-frontend.page').then((m) => m.GenericgroupWizardFrontendPage);
    // The group is read at the click, so the wizard gets the one shown then.
    void this.sheets.open(load, { data: this.group() });
  }
}
