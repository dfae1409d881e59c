import { Component, effect, inject, signal, untracked } from '@angular/core';
import { UsersService } from '@core/session/users.service';
import { type Profile, PROFILES } from '@data/directory/profile-addresses';
import type { SocialEvent } from '@data/events/events.models';
import { CardFrameComponent } from '../cards/frame/card-frame.component';
import { CardList } from '../cards/frame/card-list';
import { CardDirective } from '../cards/frame/card.directive';
import { EventCardComponent } from './event-card.component';

/** Events as cards, with the signed-in user's own marks. */
@Component({
  selector: 'event-item-list',
  imports: [CardDirective, CardFrameComponent, EventCardComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-event [cardOf]="items()">
        <event-card [event]="event" [partnerId]="partnerId()" (opened)="onClick_View(event)" />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; --card-height: 400px; }',
})
export class EventItemListComponent extends CardList<SocialEvent> {
  private readonly users = inject(UsersService);

  protected readonly partnerId = signal<number | undefined>(undefined);

  constructor() {
    super();
    effect(() => {
      this.itemsList();
      untracked(() => void this.findPartner());
    });
  }

  protected profileOf({ id }: SocialEvent): Profile {
    return [PROFILES.event, id];
  }

  /** The record on the device tells the partner long before the server does. */
  private async findPartner(): Promise<void> {
    try {
      this.partnerId.set((await this.users.loadLocalUserInfo())?.partner_id || this.partnerId());
      this.partnerId.set((await this.users.getUser(true)).partner_id);
    } catch (error) {
      console.error(error);
    }
  }
}
