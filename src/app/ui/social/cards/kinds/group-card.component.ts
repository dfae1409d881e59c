/*
 * Prepares what a group's card shows beside the record itself: an optional line for the place and
 * the table for card-counts. The picture's address and the words for services come from the host,
 * so the same card can serve several kinds of group.
 */
import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import type { GroupCard } from '@data/directory/business.models';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SocialActionsComponent } from '../../actions/social-actions.component';
import { CardBodyDirective } from '../frame/card-body.directive';
import { type CardCounts, CardCountsComponent } from '../pieces/card-counts.component';
import { regionLine } from '../pieces/card-lines';
import { SpecializationTagsComponent } from '../pieces/specialization-tags.component';

/** A business or a group in a list. */
@Component({
  selector: 'group-card',
  imports: [
    CardBodyDirective,
    CardCountsComponent,
    IconComponent,
    InsteadDirective,
    SocialActionsComponent,
    SpecializationTagsComponent,
  ],
  templateUrl: './group-card.component.html',
  styleUrl: '../frame/card.css',
  host: { role: 'article' },
})
export class GroupCardComponent {
  readonly group = input.required<GroupCard>();
  readonly picture = input.required<string>();
  /** The translation keys of what this kind of group calls a service, and several. */
  readonly services = input.required<readonly [one: TextKey, many: TextKey]>();
  /**
   * The bare attribute showPlace counts as true, and the text "false" as false.
   */
  readonly showPlace = input(false, { transform: booleanAttribute });
  readonly opened = output();

  /**
   * False while showPlace is off, and an empty string where the group has neither state nor
   * country, so both cases are falsy for the template.
   */
  protected readonly place = computed(() => this.showPlace() && regionLine(this.group()));
  /**
   * Follows the services input: with the keys of groups-item-list the first row is product_ids,
   * SERVICES_COLLECTION, SERVICES_COLLECTIONS.
   */
  protected readonly counts = computed<CardCounts>(() => [
    ['product_ids', ...this.services()],
    ['member_ids', 'MEMBER_TITLE', 'MESSENGE_CHANNEL_NEWMEMBERS_TITLE'],
    ['event_ids', 'EVENT_TITLE', 'ORGANIZATIONS_EVENTS'],
  ]);
}
