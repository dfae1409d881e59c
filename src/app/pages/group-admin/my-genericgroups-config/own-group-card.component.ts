/*
 * Draws one group from its inputs and reports taps as outputs. The class itself neither reads nor
 * navigates, so the page around it decides what a tap does.
 */
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { OwnGroup } from '@data/directory/generic-group.models';
import { dornaviGroupType } from '@data/directory/labels';
import { ImageUnsafePipe } from '@ui/basics/filters/image-unsafe.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SocialActionsComponent } from '@ui/social/actions/social-actions.component';
import { CardBodyDirective } from '@ui/social/cards/frame/card-body.directive';
import { type CardCounts, CardCountsComponent } from '@ui/social/cards/pieces/card-counts.component';

/** One of the user's groups: its figures, its votes, and the ways to change it. */
@Component({
  selector: 'own-group-card',
  imports: [
    CardBodyDirective,
    CardCountsComponent,
    LabelPipe,
    IconComponent,
    ImageUnsafePipe,
    SocialActionsComponent,
    TranslatePipe,
  ],
  templateUrl: './own-group-card.component.html',
  styleUrls: ['../../../ui/social/cards/frame/card.css', './own-group-card.component.css'],
})
export class OwnGroupCardComponent {
  /**
   * Held as a member because a template can reach only what its component offers.
   */
  protected readonly dornaviGroupType = dornaviGroupType;
  readonly group = input.required<OwnGroup>();
  readonly canWrite = input.required<boolean>();
  /**
   * The outputs carry no value; the parent knows which group it gave to the card.
   */
  readonly opened = output();
  readonly addService = output();
  readonly edit = output();

  protected readonly picture = computed(() => {
    const { image } = this.group();
    // The image arrives as bare base64 and needs the prefix to serve as an address: 'AAAA' becomes
    // 'data:image/png;base64,AAAA'. An empty or missing image gives the placeholder.
    return image ? `data:image/png;base64,${image}` : 'assets/imgs/placeholder.svg';
  });
  /**
   * Each row starts with a list field of the group, followed by two translation keys.
   */
  protected readonly counts: CardCounts = [
    ['member_ids', 'MEMBER_TITLE', 'MESSENGE_CHANNEL_NEWMEMBERS_TITLE'],
    ['product_ids', 'SERVICES_ADD_LABEL_SERVICE', 'SERVICES_TITLE'],
    ['event_ids', 'EVENT_TITLE', 'ORGANIZATIONS_EVENTS'],
  ];
}
