/*
 * Shows the profile of one group. The table gives the inherited profile page a model, a read and a
 * way out after a failure, and `head` turns the group that was read into the top of the profile.
 * The read has two steps: the record itself, then a pass through the group service, whose result
 * is what the page shows. When the shown group carries a pending revision, an effect opens a
 * notice about it.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { OdooProvider } from '@core/server/odoo.provider';
import { GenericGroupDataService } from '@data/directory/generic-group-data.service';
import { type ShownGroup, shownGroupModel } from '@data/directory/generic-group.models';
import { lang } from '@data/directory/labels';
import { readRecord } from '@data/erp/read-records';
import { SocialPictures } from '@data/social-pictures';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { BackBtnComponent } from '@ui/basics/header/back-btn.component';
import { ProfileContactComponent } from '@ui/social/profile/profile-contact.component';
import { ProfileFactComponent } from '@ui/social/profile/profile-fact.component';
import { ProfileFrameComponent } from '@ui/social/profile/profile-frame.component';
import { injectGroupHead, type ProfileHead } from '@ui/social/profile/profile-head';
import { ProfileIntroComponent } from '@ui/social/profile/profile-intro.component';
import type { ProfileTable } from '@ui/social/profile/profile-table';
import { ProfileVideoComponent } from '@ui/social/profile/profile-video.component';
import { ProfilePage } from '@ui/social/profile/profile.page';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';

/** The profile of a group of any type: one that waits for its review, or that a link names. */
@Component({
  selector: 'app-genericgroup-view',
  imports: [
    BackBtnComponent,
    DateMultiFormatPipe,
    LabelPipe,
    ProfileContactComponent,
    ProfileFactComponent,
    ProfileFrameComponent,
    ProfileIntroComponent,
    ProfileVideoComponent,
    SectionHeadingComponent,
  ],
  templateUrl: './genericgroup-view.page.html',
  styleUrl: '../../../../theme/velquin/page-view.css',
})
export class GenericgroupViewPage extends ProfilePage<ShownGroup> {
  protected readonly lang = lang;
  private readonly odoo = inject(OdooProvider);
  private readonly groups = inject(GenericGroupDataService);
  private readonly pictures = inject(SocialPictures);
  private readonly dialogs = inject(ConfirmService);
  private readonly translate = injectTranslate();
  private readonly groupHead = injectGroupHead();

  /**
   * Comes from the navigation state, so it is there only if the caller passed it along. A null and
   * a missing entry both end up as undefined.
   */
  protected readonly backURL = computed(() => (this.state()['backURL'] as string | null) ?? undefined);

  protected override readonly table: ProfileTable<ShownGroup> = {
    model: 'generic.group',
    read: (id) => this.read(id),
    // `??` skips only null and undefined, so the default address is used just when the state held
    // no `backURL`.
    failsTo: () => this.backURL() ?? this.navigator.getDefaultHref(),
    tellsFailure: true,
  };

  constructor() {
    super();
    // Said once, not at each read.
    const pending = computed(() => this.view.data()?.pending_revision && this.view.shownId());
    // The computed gives the shown id while a revision is pending, and an effect runs again only
    // when that value changes. As long as it stays 12, reading the group again brings no second
    // notice; moving on to a pending group 15 brings one. `untracked` keeps signals read while
    // opening the dialog from becoming triggers too.
    effect(() => {
      if (pending()) untracked(() => this.showPendingRevision());
    });
  }

  /** Picture and QR code are the partner's; a group without one keeps its own picture. */
  protected readonly head = (group: ShownGroup): ProfileHead => {
    // The code of the common head is dropped first, so a group without a partner shows none.
    const head = { ...this.groupHead(group), qr: undefined };
    if (!group.partner_id) return head;
    // A link to another record is a pair of id and name: [12, 'Name'] gives 12.
    const [partnerId] = group.partner_id;
    return {
      ...head,
      picture: this.pictures.address('res.partner', partnerId, 80, 80),
      qr: ['res.partner', partnerId],
    };
  };

  private async read(id: number): Promise<ShownGroup | undefined> {
    // An id that is no number ends up here as NaN. Throwing inside the async method rejects the
    // read before a request is sent.
    if (Number.isNaN(id)) throw new Error('The address names no group.');
    const group = await readRecord<ShownGroup>(this.odoo, 'generic.group', id, shownGroupModel);
    // The service may answer with null, which becomes undefined, the value this read uses for "no
    // group".
    return (await this.groups.getGenericGroupIds(group)) ?? undefined;
  }

  private showPendingRevision(): void {
    void this.dialogs.notice(
      this.translate('ORGANIZATIONS_NEW_PENDINGREVISION_TITLE'),
      this.translate('ORGANIZATIONS_NEW_PENDINGREVISION_TEST'),
    );
  }
}
