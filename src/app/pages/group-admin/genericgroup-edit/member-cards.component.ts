/*
 * Opens the wizard for a new member and afterwards has the editor read the list again. The editor
 * comes from the form around it, so what is shown here and what the form saves rest on the same
 * state.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { MembersDataService } from '@data/directory/members-data.service';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import type { WizardGroup } from './genericgroup-wizard.page';
import type { MemberEditor } from './member-editor';

/** The members in a group's form, with the ways to add and to remove one. */
@Component({
  selector: 'member-cards',
  imports: [IconComponent, InsteadDirective, LoadedComponent, TranslatePipe],
  templateUrl: './member-cards.component.html',
  styleUrl: './member-cards.component.css',
})
export class MemberCardsComponent {
  private readonly sheets = inject(SheetService);
  protected readonly members = inject(MembersDataService);

  readonly editor = input.required<MemberEditor>();
  readonly group = input.required<WizardGroup>();

  /**
   * The wizard writes to the server directly and its result isn't looked at. The new member
   * reaches the cards only through the new read, which leaves removals that still wait for the
   * save in place.
   */
  protected async addMembers(): Promise<void> {
    const load = () => import('./genericgroup-wizard.page').then((m) => m.GenericgroupWizardPage);
    await this.sheets.open(load, { dataParams: this.group() });
    // Also where none was added: the answer may have been lost.
    void this.editor().reloadMembers(this.group().id);
  }
}
