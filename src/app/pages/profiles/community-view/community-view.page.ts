/*
 * Shows one partner's profile without a way to change it, and tells the server that it was looked
 * at. The record is read from res.partner, and head turns it into title, cover and picture for the
 * profile frame. Apart from that reading, an effect follows the shown id and calls noteLook when
 * another partner comes up.
 */
import { Component, effect, inject, untracked } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { OdooProvider } from '@core/server/odoo.provider';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { OdooTool } from '@core/tools/odoo-tool';
import { CommunityDataService } from '@data/directory/community-data.service';
import { communityModel, type CommunityPartner, PARTNER_READ } from '@data/directory/community.models';
import { coverPath } from '@data/directory/cover-path';
import { partnerSex } from '@data/directory/labels';
import { ProfilesDataService } from '@data/directory/profiles-data.service';
import { readRecord } from '@data/erp/read-records';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { ProfileActivityComponent } from '@ui/social/profile/profile-activity.component';
import { ProfileContactComponent } from '@ui/social/profile/profile-contact.component';
import { ProfileFrameComponent } from '@ui/social/profile/profile-frame.component';
import type { ProfileHead } from '@ui/social/profile/profile-head';
import type { ProfileTable } from '@ui/social/profile/profile-table';
import { ProfilePage } from '@ui/social/profile/profile.page';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import { ProfileDobPipe } from '@ui/social/social-filters/social-filters';

/** A partner of the community, only to be read. */
@Component({
  selector: 'app-community-view',
  imports: [
    LabelPipe,
    ProfileActivityComponent,
    ProfileContactComponent,
    ProfileDobPipe,
    ProfileFrameComponent,
    SectionHeadingComponent,
    TranslatePipe,
  ],
  templateUrl: './community-view.page.html',
  styleUrl: '../../../../theme/velquin/page-view.css',
})
export class CommunityViewPage extends ProfilePage<CommunityPartner> {
  protected readonly partnerSex = partnerSex;
  private readonly odoo = inject(OdooProvider);
  private readonly settings = inject(LocalConfigProvider);
  private readonly community = inject(CommunityDataService);
  protected readonly flags = inject(ProfilesDataService);

  protected override readonly table: ProfileTable<CommunityPartner> = {
    read: (id) => readRecord<CommunityPartner>(this.odoo, 'res.partner', id, communityModel, PARTNER_READ),
    failsTo: () => '/app/community',
  };

  protected readonly head = ({ id, display_name, cover_properties }: CommunityPartner): ProfileHead => {
    // The cover is optional: without a path the falsy value stays as it is, since the server's
    // address alone would be no picture.
    const path = coverPath(cover_properties);
    return {
      title: display_name,
      cover: path && this.settings.getServer() + path,
      picture: this.community.getCommunityImgViewTop(id),
      isPerson: true,
    };
  };

  constructor() {
    super();
    // A look counts once, however often the record is read meanwhile.
    effect(() => {
      // The one signal that the effect depends on. It runs again when the id changes, not when the
      // same partner is read anew.
      const id = this.view.shownId();
      // While nothing is shown there is no id to report. Untracked keeps signals read during the
      // call from starting the effect again, which would count extra looks.
      if (id) untracked(() => this.noteLook(id));
    });
  }

  private noteLook(id: number): void {
    // The outer list holds the arguments, the inner one the ids, so partner 7 goes out as [[7]]. A
    // failure is only logged, and the profile stays usable without the count.
    OdooTool.getMethod(this.odoo, 'res.partner', 'set_app_viewed', [[id]]).catch((error) => console.error(error));
  }
}
