/*
 * Shows services as cards in a card-frame, which gets this component as its list, and passes the
 * chosen one on to the inherited onClick_View.
 */
import { Component } from '@angular/core';
import { PROFILES } from '@data/directory/profile-addresses';
import type { Service } from '@data/directory/services.models';
import { CardFrameComponent } from './frame/card-frame.component';
import { CardList } from './frame/card-list';
import { CardDirective } from './frame/card.directive';
import { ServiceCardComponent } from './kinds/service-card.component';

/** Services as cards. */
@Component({
  selector: 'services-item-list',
  imports: [CardDirective, CardFrameComponent, ServiceCardComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-service [cardOf]="items()">
        <service-card [service]="service" (opened)="onClick_View(service)" />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; }',
})
export class ServicesItemListComponent extends CardList<Service> {
  /**
   * Leads to the service itself: the id appended is the service's, not that of the group that
   * offers it.
   */
  protected override readonly profiles = PROFILES.service;
}
