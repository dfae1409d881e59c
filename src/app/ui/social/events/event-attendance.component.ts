/*
 * Shows how many seats of an event are taken, its lower and upper limits, and the confirmed seats
 * beside the social actions. Both marks change wording and colour when the user is among those
 * counted. Everything is derived from the two inputs through computed signals, so the marks follow
 * when the event is replaced or the partner becomes known.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { SocialRecord } from '@data/directory/social-actions.service';
import { isAttend, isAttendConfirmed } from '@data/events/event-status';
import type { SocialEvent } from '@data/events/events.models';
import { SocialActionsComponent } from '../actions/social-actions.component';
import { EventUnlimitedPipe } from './event-filters';

/**
 * The same object goes to the social actions and to the attendance checks, so it must be a full
 * SocialRecord, while of the event only the seat fields and the registrations are asked for.
 */
type Attended = SocialRecord &
  Pick<SocialEvent, 'registration_ids' | 'seats_expected' | 'seats_min' | 'seats_max' | 'seats_reserved'>;

/** Who comes to an event, with the user's own marks, its limits and its votes. */
@Component({
  selector: 'event-attendance',
  imports: [EventUnlimitedPipe, SocialActionsComponent, TranslatePipe],
  template: `
    @let event = this.event();
    <div class="seats">
      <p class="mark" [class.immark]="isRegistered()">
        ({{ registered() }})
        {{ (isRegistered() ? 'EVENT_IATTEND' : registered() === 1 ? 'EVENT_SEAT' : 'EVENT_SEATS') | translate }}
      </p>
      <p class="figure">
        <b>{{ event.seats_min }}</b> {{ 'EVENT_MINIMUM_ATTENDEES' | translate }}
      </p>
      <p class="figure">
        <b>{{ event.seats_max | eventUnlimited }}</b> {{ 'EVENT_MAXIMUM_ATTENDEES' | translate }}
      </p>
    </div>
    <social-actions kind="event" [record]="event">
      <p class="mark" [class.immark]="isConfirmed()">
        ({{ event.seats_reserved }})
        {{ (isConfirmed() ? 'EVENT_FILTER_IAMCONFIRMED' : 'EVENT_FILTER_CONFIRMED') | translate }}
      </p>
    </social-actions>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--vq-space-2);
    }
    .seats {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--vq-space-2);
    }
    .mark {
      display: grid;
      flex: 0 0 8rem;
      place-items: center;
      min-height: var(--vq-touch);
      padding: 0 var(--vq-space-1);
      border-radius: var(--vq-radius-m);
      background: var(--btn-gray);
      box-shadow: inset 0 0 0 1px var(--ion-color-light-shade);
      color: var(--vq-act);
      font: var(--vq-detail);
      font-weight: 700;
      text-align: center;
    }
    .immark {
      background: var(--ion-color-accent);
      box-shadow: none;
      color: var(--text);
    }
    .figure {
      flex: 1 0 4rem;
      color: var(--vq-ink-soft);
      font: var(--vq-label);
      font-weight: 400;
      text-align: center;
    }
    b {
      display: block;
      color: var(--vq-ink);
      font: var(--vq-head);
    }
  `,
})
export class EventAttendanceComponent {
  /**
   * A limit of zero reads differently by side: seats_max goes through eventUnlimited and becomes a
   * text, while seats_min is shown as 0.
   */
  readonly event = input.required<Attended>();
  /** The signed-in user's partner, once it is known. */
  readonly partnerId = input<number>();

  /** A server may keep other people's registrations from the user; it still counts them. */
  protected readonly registered = computed(() => {
    const { registration_ids, seats_expected } = this.event();
    // The larger number wins, not the sum, because both count the same people: one visible
    // registration with 12 expected seats gives 12, and three registrations with none expected
    // give 3. Empty values on both sides give 0.
    return Math.max((registration_ids || []).length, seats_expected || 0);
  });
  /**
   * Decides the first label before the number does: a user who attends sees their own mark even
   * when the count is 1. Otherwise exactly 1 takes the singular, and 0 takes the plural.
   */
  protected readonly isRegistered = computed(() => isAttend(this.event(), this.partnerId()));
  /**
   * Changes only the wording and the colour. The number beside it is seats_reserved as the record
   * holds it.
   */
  protected readonly isConfirmed = computed(() => isAttendConfirmed(this.event(), this.partnerId()));
}
