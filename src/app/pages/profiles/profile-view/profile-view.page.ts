/*
 * Shows the signed-in user their own profile. Unlike a page that reads by the id in its address,
 * it finds the user first and then reads the partner that belongs to them, so the record's id is a
 * partner's throughout. The head, the user and the edit address are taken from that record, and
 * coming back to the page reads it afresh.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { Text } from '@core/server/types';
import { UsersService } from '@core/session/users.service';
import { type MemberProfile, membersModel } from '@data/directory/members.models';
import { firstOf } from '@data/directory/records';
import { VantorDataService } from '@data/directory/vantor-data.service';
import { SocialPictures } from '@data/social-pictures';
import { QuorMenuButtonComponent } from '@ui/basics/header/quor-menu-button.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { userPicture } from '@ui/basics/picture/user-picture';
import { MemberSectionsComponent } from '@ui/social/profile/member-sections.component';
import { ProfileActivityComponent } from '@ui/social/profile/profile-activity.component';
import { ProfileFrameComponent } from '@ui/social/profile/profile-frame.component';
import type { ProfileHead } from '@ui/social/profile/profile-head';
import type { ProfileTable } from '@ui/social/profile/profile-table';
import { ProfilePage } from '@ui/social/profile/profile.page';
import { MemberDetailsComponent } from '../member-details.component';

/** Its id is the partner's. */
type OwnPartner = MemberProfile & { background_image: Text };

/**
 * `as const` keeps field and icon names as exact literals instead of plain strings, so a misspelt
 * one can be caught where they are used with strict types.
 */
const COUNTERS = [
  { field: 'likes', label: 'WALL_LIKE', icon: 'thumbs-up-outline' },
  { field: 'dislikes', label: 'WALL_DISLIKE', icon: 'thumbs-down-outline' },
  { field: 'views', label: 'SOCIAL_VIEWS', icon: 'eye-outline' },
] as const;

/** The signed-in user's own profile, as the community sees it. */
@Component({
  selector: 'app-profile-view',
  imports: [
    IconComponent,
    MemberDetailsComponent,
    MemberSectionsComponent,
    ProfileActivityComponent,
    ProfileFrameComponent,
    QuorMenuButtonComponent,
    TranslatePipe,
  ],
  templateUrl: './profile-view.page.html',
  styleUrl: '../../../../theme/velquin/page-view.css',
})
export class ProfileViewPage extends ProfilePage<OwnPartner> {
  private readonly users = inject(UsersService);
  private readonly partners = inject(VantorDataService);
  private readonly pictures = inject(SocialPictures);

  /**
   * The reader takes no id, since whose profile it is depends on the session.
   */
  protected override readonly table: ProfileTable<OwnPartner> = { read: () => this.loadData() };

  protected readonly counters = COUNTERS;
  /**
   * Gives nothing to show until the record is there, and follows it when it is read again.
   */
  protected readonly user = computed(() => firstOf(this.view.data()?.user_ids));

  /**
   * The cover is asked for with the partner's id if a background image is set, and with false if
   * not: id 42 gives 42 or false. An empty `image` becomes undefined, so `userPicture` sees it as
   * absent. As the record is itself the partner, its id goes into the code directly.
   */
  protected readonly head = ({ id, display_name, image, background_image }: OwnPartner): ProfileHead => ({
    title: display_name,
    cover: this.pictures.cover(!!background_image && id),
    picture: userPicture({ image: image || undefined }),
    isPerson: true,
    qr: ['res.partner', id],
  });

  /**
   * The id put in the address is the partner's, which is what the edit page compares with the
   * signed-in user before it opens.
   */
  protected onClick_Edit({ id }: OwnPartner): void {
    void this.router.navigateByUrl(`/app/profile/profile-edit/${id}`);
  }

  /** Also what belongs to the user may have changed, such as their services. */
  protected override comeBack(): void {
    // Reads the whole record again rather than patching single fields.
    void this.view.load();
  }

  /**
   * The user must come first, because the search is made of their partner id. For partner 7 it is
   * the text [["id","=",7]].
   */
  private async loadData(): Promise<OwnPartner | undefined> {
    const user = await this.users.loadLocalUserInfo();
    // Thrown rather than returned as undefined, which here means that the search found no partner.
    if (!user) throw new Error('Nobody has signed in yet.');
    const search = JSON.stringify([['id', '=', user.partner_id]]);
    // `background_image` is asked for besides the members' usual fields, as the head needs it to
    // decide on the cover.
    const fields = { items: [...membersModel, 'background_image'] };
    return (await this.partners.getCommunitys<OwnPartner>({ search, fields })).items?.[0];
  }
}
