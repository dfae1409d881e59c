/*
 * Shows one group's profile, split into segments between which the user switches. The table reads
 * the record and names the fallback address; two checks tell the template whether the user
 * administers the group or belongs to it. The head and the next events come from GroupProfilePage,
 * and the chosen segment is kept in a signal of this page.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { oneRecord } from '@data/directory/directory.provider';
import { GroupsDataService } from '@data/directory/groups-data.service';
import { groupsModel, type SocialGroupProfile } from '@data/directory/groups.models';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { TabPanelDirective } from '@ui/basics/tabs/tab-panel.directive';
import { TabRowComponent } from '@ui/basics/tabs/tab-row.component';
import { ServicesItemListComponent } from '@ui/social/cards/services-item-list.component';
import { EventItemListComponent } from '@ui/social/events/event-item-list.component';
import { ProfileActivityComponent } from '@ui/social/profile/profile-activity.component';
import { ProfileFactComponent } from '@ui/social/profile/profile-fact.component';
import { ProfileFrameComponent } from '@ui/social/profile/profile-frame.component';
import { ProfileIntroComponent } from '@ui/social/profile/profile-intro.component';
import type { ProfileTable } from '@ui/social/profile/profile-table';
import { ProfileVideoComponent } from '@ui/social/profile/profile-video.component';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import { GroupMembersComponent } from '../group-members.component';
import { GroupProfilePage } from '../group-profile.page';

/**
 * Each row holds a segment's key and its label. The const assertion makes the keys a union of
 * 'info', 'wall' and 'members', from which the tabs signal takes its type, so a misspelt key
 * doesn't compile.
 */
const SEGMENTS = [
  ['info', 'PROFILE_INFO'],
  ['wall', 'SOCIAL_WALL_TITLE'],
  ['members', 'MEMBERS_TITLE'],
] as const;

/** A group in three segments: what it is, the wall panel, its members. */
@Component({
  selector: 'app-group-view',
  imports: [
    EventItemListComponent,
    GroupMembersComponent,
    IconComponent,
    ProfileActivityComponent,
    ProfileFactComponent,
    ProfileFrameComponent,
    ProfileIntroComponent,
    ProfileVideoComponent,
    SectionHeadingComponent,
    ServicesItemListComponent,
    TabPanelDirective,
    TabRowComponent,
    TranslatePipe,
  ],
  templateUrl: './group-view.page.html',
  styleUrls: ['../../../../theme/velquin/page-view.css', './group-view.page.css'],
})
export class GroupViewPage extends GroupProfilePage<SocialGroupProfile> {
  private readonly directory = inject(GroupsDataService);

  protected override readonly table: ProfileTable<SocialGroupProfile> = {
    model: 'generic.group',
    // The reply is a list; with one id asked for, its first item is the group, or undefined when
    // none came back.
    read: async (id) => (await this.directory.getGroups<SocialGroupProfile>(oneRecord(id, groupsModel))).items[0],
    failsTo: () => '/app/groups',
  };
  /**
   * Both checks come after the table, as userIs requires. They are signals, so the template
   * follows when an answer changes.
   */
  protected readonly showAddMember = this.userIs('is_admin');
  protected readonly showIamMemberComunity = this.userIs('is_member');

  protected readonly segments = SEGMENTS;
  /** Stays through the pager's steps. */
  protected readonly tabs = signal<(typeof SEGMENTS)[number][0]>('info');
}
