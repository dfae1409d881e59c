/*
 * Shows an event's picture with a badge for its type, next to the day and month on which it
 * begins. Both parts of the date come from date_begin, formatted once as 'DD' and once as 'MMM'.
 * Content placed inside the tag is projected below the date, in the column that wraps under the
 * banner when room is short.
 */
import { Component, input } from '@angular/core';
import type { SocialEvent } from '@data/events/events.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';

/** An event's banner with its type, beside its first day. What stands inside the tag follows the day. */
@Component({
  selector: 'event-head',
  imports: [DateMultiFormatPipe, InsteadDirective],
  template: `
    @let event = this.event();
    <div class="banner">
      <img loading="lazy" alt="" instead="assets/imgs/placeholder.svg" [src]="picture()" />
      @if (event.event_type_id) {
        <span class="badge name">{{ event.event_type_id[1] }}</span>
      }
    </div>
    <div>
      <time class="caps">
        <b>{{ event.date_begin | dateMultiFormat: 'DD' }}</b>
        <span>{{ event.date_begin | dateMultiFormat: 'MMM' }}</span>
      </time>
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vq-space-3);
    }
    /* beside the banner only where most words have room */
    :host > :last-child {
      flex: 1 1 9rem;
      min-width: 0;
    }
    .banner {
      position: relative;
    }
    img {
      width: 8.75rem;
      height: 7rem;
      border-radius: var(--vq-radius-m);
      background: var(--vq-fill);
    }
    .badge {
      position: absolute;
      inset: var(--vq-space-1) auto auto var(--vq-space-1);
      max-width: calc(100% - var(--vq-space-2));
      overflow-wrap: anywhere;
      background: var(--ion-color-primary);
      color: var(--text);
    }
    time {
      display: flex;
      width: fit-content;
      overflow: hidden;
      border-radius: var(--vq-radius-s);
      background: var(--vq-fill);
      color: var(--ion-toolbar-color);
      font: var(--vq-head);
    }
    time > * {
      padding: var(--vq-space-1) var(--vq-space-2);
    }
    b {
      background: var(--ion-color-primary);
      color: var(--text);
    }
  `,
})
export class EventHeadComponent {
  /**
   * Only these two fields are needed, so a partial record will do. The type is a pair whose second
   * element is shown: [3, 'Talk'] gives the badge 'Talk', and an empty type gives no badge.
   */
  readonly event = input.required<Pick<SocialEvent, 'date_begin' | 'event_type_id'>>();
  /**
   * The address comes from outside because the event asked for here carries no id to build one
   * from. A placeholder is named for a picture that can't be shown.
   */
  readonly picture = input.required<string>();
}
