/*
 * Shows one membership of a group and takes the person from the record that its user_id holds.
 * Everything follows from the membership input, and a click goes to the host through opened, as
 * the card doesn't navigate itself.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { MembersDataService } from '@data/directory/members-data.service';
import type { Membership } from '@data/directory/members.models';
import { firstOf } from '@data/directory/records';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SocialActionsComponent } from '../../actions/social-actions.component';
import { CardBodyDirective } from '../frame/card-body.directive';
import { nameOf } from '../pieces/card-lines';

/** A member with the role in a group; where the user is gone, only the role is left. */
@Component({
  selector: 'membership-card',
  imports: [CardBodyDirective, InsteadDirective, NgTemplateOutlet, NoFalsePipe, SocialActionsComponent],
  templateUrl: './membership-card.component.html',
  styleUrl: '../frame/card.css',
  host: { role: 'article' },
})
export class MembershipCardComponent {
  protected readonly members = inject(MembersDataService);

  readonly membership = input.required<Membership>();
  readonly opened = output();

  /**
   * A template reaches only members of its class, so the imported function needs a field.
   */
  protected readonly nameOf = nameOf;
  /**
   * Has no value where user_id holds no record, so the template must check it before it reads the
   * user's fields.
   */
  protected readonly user = computed(() => firstOf(this.membership().user_id));
}
