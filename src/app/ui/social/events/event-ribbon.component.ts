import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { Clock } from '@core/tools/clock';
import { eventStatus } from '@data/events/event-status';
import type { SocialEvent } from '@data/events/events.models';

/** Tells in words and colour whether an event is to come, running or over, and whether the user attends. */
@Component({
  selector: 'event-ribbon',
  imports: [TranslatePipe],
  template: `{{ status().label | translate }}`,
  styles: `
    :host {
      display: block;
      padding: var(--vq-space-1) var(--vq-space-4);
      color: #000;
      font: var(--vq-label);
      font-weight: 700;
      text-align: center;
    }
  `,
  host: { class: 'caps', '[style.background]': 'status().color' },
})
export class EventRibbonComponent {
  private readonly clock = inject(Clock);

  readonly event = input.required<Pick<SocialEvent, 'date_begin' | 'date_end' | 'registration_ids'>>();
  /** The signed-in user's partner, once it is known. */
  readonly partnerId = input<number>();

  protected readonly status = computed(() => eventStatus(this.event(), this.partnerId(), this.clock.now()));
}
