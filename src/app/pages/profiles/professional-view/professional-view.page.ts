/*
 * Shows one member by giving the profile base page a table to read the record with and a head to
 * draw from it. The record is a user's, yet most of what the head offers concerns the partner
 * behind that user, so two ids run side by side and must not be swapped. Without a partner the
 * profile still opens, but has nothing to encode or share.
 */
import { Component, inject } from '@angular/core';
import { oneRecord } from '@data/directory/directory.provider';
import { MembersDataService } from '@data/directory/members-data.service';
import { type MemberProfile, membersModel } from '@data/directory/members.models';
import { SocialPictures } from '@data/social-pictures';
import { MemberSectionsComponent } from '@ui/social/profile/member-sections.component';
import { ProfileActivityComponent } from '@ui/social/profile/profile-activity.component';
import { ProfileFrameComponent } from '@ui/social/profile/profile-frame.component';
import type { ProfileHead } from '@ui/social/profile/profile-head';
import type { ProfileTable } from '@ui/social/profile/profile-table';
import { ProfilePage } from '@ui/social/profile/profile.page';
import { MemberDetailsComponent } from '../member-details.component';

/** A member of the network, known by the user's id; all that one does with them goes to their partner. */
@Component({
  selector: 'app-professional-view',
  imports: [MemberDetailsComponent, MemberSectionsComponent, ProfileActivityComponent, ProfileFrameComponent],
  templateUrl: './professional-view.page.html',
})
export class ProfessionalViewPage extends ProfilePage<MemberProfile> {
  private readonly members = inject(MembersDataService);
  private readonly pictures = inject(SocialPictures);

  protected override readonly table: ProfileTable<MemberProfile> = {
    // The id searched for is the user's. A user who isn't found comes out as undefined, the first
    // item of an empty list.
    read: async (id) => (await this.members.getMembers<MemberProfile>(oneRecord(id, membersModel))).items[0],
    failsTo: () => '/app/professionals',
  };

  /**
   * The portrait goes by the user's id, while cover, code and share go by the partner's. For a
   * member with id 7 and `partner_id` [42, 'Name'], the portrait is asked for 7 and the rest for
   * 42.
   */
  protected readonly head = (member: MemberProfile): ProfileHead => {
    const { display_name, website_url, partner_id } = member;
    // The pair's first entry is the id. An unset partner becomes undefined, which leaves `qr` and
    // `share` out below.
    const id = partner_id ? partner_id[0] : undefined;
    return {
      title: display_name,
      cover: this.pictures.cover(id),
      picture: this.members.getMembersImg(member.id, 48, 48),
      isPerson: true,
      qr: id ? ['res.partner', id] : undefined,
      share: id ? ['res.partner', { id, display_name, website_url }] : undefined,
      actions: { kind: 'member', record: member, follow: true },
    };
  };
}
