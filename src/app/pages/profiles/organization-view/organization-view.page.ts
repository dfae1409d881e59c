/*
 * Shows one organization by filling in what the group base page leaves open: a table that tells
 * how to read the record, and a head built from the record once there is one. Both draw on the
 * same data service, which reads the organization and also supplies its picture. The head starts
 * from the base's `groupHead` and changes the picture alone, so a change to `groupHead` shows here
 * too.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { oneRecord } from '@data/directory/directory.provider';
import { lang } from '@data/directory/labels';
import { OrganizationsDataService } from '@data/directory/organizations-data.service';
import { type OrganizationProfile, organizationsModel } from '@data/directory/organizations.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { OfficeItemListComponent } from '@ui/social/cards/office-item-list.component';
import { SessionListComponent } from '@ui/social/cards/pieces/session-list.component';
import { ServicesItemListComponent } from '@ui/social/cards/services-item-list.component';
import { EventItemListComponent } from '@ui/social/events/event-item-list.component';
import { ProfileActivityComponent } from '@ui/social/profile/profile-activity.component';
import { ProfileContactComponent } from '@ui/social/profile/profile-contact.component';
import { ProfileFactComponent } from '@ui/social/profile/profile-fact.component';
import { ProfileFrameComponent } from '@ui/social/profile/profile-frame.component';
import type { ProfileHead } from '@ui/social/profile/profile-head';
import { ProfileIntroComponent } from '@ui/social/profile/profile-intro.component';
import type { ProfileTable } from '@ui/social/profile/profile-table';
import { ProfileVideoComponent } from '@ui/social/profile/profile-video.component';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import { GroupMembersComponent } from '../group-members.component';
import { GroupProfilePage } from '../group-profile.page';

/** An organization with its sessions, coming events, services, members and offices. */
@Component({
  selector: 'app-organization-view',
  imports: [
    DateMultiFormatPipe,
    EventItemListComponent,
    GroupMembersComponent,
    LabelPipe,
    OfficeItemListComponent,
    ProfileActivityComponent,
    ProfileContactComponent,
    ProfileFactComponent,
    ProfileFrameComponent,
    ProfileIntroComponent,
    ProfileVideoComponent,
    SectionHeadingComponent,
    ServicesItemListComponent,
    SessionListComponent,
    TranslatePipe,
  ],
  templateUrl: './organization-view.page.html',
  styleUrl: '../../../../theme/velquin/page-view.css',
})
export class OrganizationViewPage extends GroupProfilePage<OrganizationProfile> {
  /**
   * A template reaches the members of its class but not the imports of the file, so the helper is
   * held here.
   */
  protected readonly lang = lang;
  private readonly clubs = inject(OrganizationsDataService);

  protected override readonly table: ProfileTable<OrganizationProfile> = {
    model: 'generic.group',
    // A search for a single id still answers with a list, so the record is its first item. An
    // empty list gives undefined rather than an error.
    read: async (id) =>
      (await this.clubs.getOrganizations<OrganizationProfile>(oneRecord(id, organizationsModel))).items[0],
    failsTo: () => '/app/organizations',
  };
  /**
   * Runs while the page is being built, when no organization has been read yet, so it can't rest
   * on the record at that moment.
   */
  protected readonly showAddMember = this.userIs('is_admin');

  /**
   * The spread comes first so that `picture` replaces whatever `groupHead` brings. The picture is
   * asked for by the partner's id, not the group's own: a `partner_id` of [42, 'Name'] asks for
   * 42, while an unset one is passed on as it is.
   */
  protected override readonly head = (club: OrganizationProfile): ProfileHead => ({
    ...this.groupHead(club),
    picture: this.clubs.getOrganizationsImg(club.partner_id && club.partner_id[0], 80, 80),
  });
}
