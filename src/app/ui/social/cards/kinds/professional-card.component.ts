/*
 * Turns a member into the two lines of a professional's card, the position and the region. Both
 * are computed from the same input and stay text when data is absent, but they mark the gap
 * differently.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MembersDataService } from '@data/directory/members-data.service';
import type { Member } from '@data/directory/members.models';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SocialActionsComponent } from '../../actions/social-actions.component';
import { CardBodyDirective } from '../frame/card-body.directive';
import { positionLine, regionLine } from '../pieces/card-lines';
import { SpecializationTagsComponent } from '../pieces/specialization-tags.component';

/** A professional in a list. */
@Component({
  selector: 'professional-card',
  imports: [CardBodyDirective, IconComponent, InsteadDirective, SocialActionsComponent, SpecializationTagsComponent],
  templateUrl: './professional-card.component.html',
  styleUrl: '../frame/card.css',
  host: { role: 'article' },
})
export class ProfessionalCardComponent {
  protected readonly members = inject(MembersDataService);

  readonly member = input.required<Member>();
  readonly opened = output();

  /**
   * Gives "--" where the member has no current group, no position there or a position with an
   * empty name, so it is never empty.
   */
  protected readonly position = computed(() => positionLine(this.member()));
  /**
   * Can be empty, unlike the position; Loja in Ecuador reads "Loja, Ecuador".
   */
  protected readonly place = computed(() => regionLine(this.member()));
}
