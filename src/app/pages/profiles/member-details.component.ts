/*
 * Hands its template one member's record and, derived from it, the group the member currently acts
 * for. The record is a required input and the group a computed signal over it, so a new record
 * brings its own group along without further code.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { MemberProfile } from '@data/directory/members.models';
import { firstOf } from '@data/directory/records';
import { AddressLineComponent } from '@ui/basics/address-line/address-line.component';
import { ProfileContactComponent } from '@ui/social/profile/profile-contact.component';
import { ProfileFactComponent } from '@ui/social/profile/profile-fact.component';
import { ProfileIntroComponent } from '@ui/social/profile/profile-intro.component';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';

/** What a member tells of themselves, and the group in whose name they act. */
@Component({
  selector: 'member-details',
  imports: [
    AddressLineComponent,
    ProfileContactComponent,
    ProfileFactComponent,
    ProfileIntroComponent,
    SectionHeadingComponent,
    TranslatePipe,
  ],
  templateUrl: './member-details.component.html',
  styleUrl: '../../../theme/velquin/page-view.css',
})
export class MemberDetailsComponent {
  readonly member = input.required<MemberProfile>();

  /**
   * The inner call picks the member's first user, the outer one that user's current group. If
   * there is no user, `?.` passes undefined on instead of reading a field of nothing.
   */
  protected readonly agency = computed(() => firstOf(firstOf(this.member().user_ids)?.current_generic_group_id));
}
