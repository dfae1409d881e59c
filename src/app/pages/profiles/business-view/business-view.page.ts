/*
 * Shows the profile of one business. The table tells the inherited profile page how to read the
 * record and which address to go to when that fails. What group profiles have in common, such as
 * the head, the next events and the question what the user is in the group, comes from
 * GroupProfilePage.
 */
import { Component, inject } from '@angular/core';
import { BusinessDataService } from '@data/directory/business-data.service';
import { businessModel, type BusinessProfile } from '@data/directory/business.models';
import { oneRecord } from '@data/directory/directory.provider';
import { OfficeItemListComponent } from '@ui/social/cards/office-item-list.component';
import { ServicesItemListComponent } from '@ui/social/cards/services-item-list.component';
import { EventItemListComponent } from '@ui/social/events/event-item-list.component';
import { ProfileActivityComponent } from '@ui/social/profile/profile-activity.component';
import { ProfileContactComponent } from '@ui/social/profile/profile-contact.component';
import { ProfileFrameComponent } from '@ui/social/profile/profile-frame.component';
import { ProfileIntroComponent } from '@ui/social/profile/profile-intro.component';
import type { ProfileTable } from '@ui/social/profile/profile-table';
import { ProfileVideoComponent } from '@ui/social/profile/profile-video.component';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import { GroupMembersComponent } from '../group-members.component';
import { GroupProfilePage } from '../group-profile.page';

/** A business with its events, services, members and offices. */
@Component({
  selector: 'app-business-view',
  imports: [
    EventItemListComponent,
    GroupMembersComponent,
    OfficeItemListComponent,
    ProfileActivityComponent,
    ProfileContactComponent,
    ProfileFrameComponent,
    ProfileIntroComponent,
    ProfileVideoComponent,
    SectionHeadingComponent,
    ServicesItemListComponent,
  ],
  templateUrl: './business-view.page.html',
  styleUrl: '../../../../theme/velquin/page-view.css',
})
export class BusinessViewPage extends GroupProfilePage<BusinessProfile> {
  private readonly businesses = inject(BusinessDataService);

  protected override readonly table: ProfileTable<BusinessProfile> = {
    model: 'generic.group',
    // The directory answers with a list even for a single id, so the first item is the business.
    // An empty list gives undefined instead of an error.
    read: async (id) => (await this.businesses.getBusiness<BusinessProfile>(oneRecord(id, businessModel))).items[0],
    failsTo: () => '/app/business',
  };
  /**
   * Has to stand below the table, since fields are set up from top to bottom and this check
   * belongs to the record that the table reads.
   */
  protected readonly showAddMember = this.userIs('is_admin');
}
