/*
 * Holds one partner of the community for its card and reports through opened that it was chosen;
 * what happens then is up to the host.
 */
import { Component, inject, input, output } from '@angular/core';
import type { PartnerCard } from '@data/directory/community.models';
import { WallDataService } from '@data/wall/wall-data.service';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SocialActionsComponent } from '../../actions/social-actions.component';
import { CardBodyDirective } from '../frame/card-body.directive';

/** A partner of the community in a list. */
@Component({
  selector: 'partner-card',
  imports: [CardBodyDirective, InsteadDirective, SocialActionsComponent],
  templateUrl: './partner-card.component.html',
  styleUrl: '../frame/card.css',
  host: { role: 'article' },
})
export class PartnerCardComponent {
  /**
   * Protected so that the template can reach it; the class itself never calls it.
   */
  protected readonly wall = inject(WallDataService);

  readonly partner = input.required<PartnerCard>();
  readonly opened = output();
}
