/*
 * Lists an organization's sessions, each as two rows with an icon: one for the rhythm, the day and
 * the length, one for the place. It only formats what it is given, in the order given, and an
 * empty list leaves nothing on screen. A line is drawn only between two sessions, so a single one
 * has none.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { sessionsDay } from '@data/directory/labels';
import type { Session } from '@data/directory/organizations.models';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { DurationPipe } from '../../social-filters/social-filters';

/** When and where an organization meets; the heading is its host's. */
@Component({
  selector: 'session-list',
  imports: [DurationPipe, IconComponent, NoFalsePipe, LabelPipe, TranslatePipe],
  template: `
    @for (session of sessions(); track session.id) {
      <div>
        <app-icon name="time-outline" />
        <p>
          <b>{{ 'ORGANIZATIONS_SESSIONS_FREQUENCY' | translate }}:</b>
          {{ session.frequency | label: sessionsDay }}, {{ 'ORGANIZATIONS_SESSIONS_FREQUENCY_THE' | translate }}
          {{ session.day | label: sessionsDay }}, {{ session.duration | duration }}
          {{ 'SALES_CONTRACT_HOURS' | translate }}
        </p>
        <app-icon name="location-outline" />
        <p>
          <b>{{ 'ORGANIZATIONS_SESSIONS_PLACE' | translate }}:</b>
          {{ session.place | noFalse }}
        </p>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    div {
      display: grid;
      grid-template-columns: auto minmax(0, 1fr);
      gap: var(--vq-space-1) var(--vq-space-2);
    }
    div + div {
      margin-top: var(--vq-space-2);
      padding-top: var(--vq-space-2);
      border-top: var(--vq-line);
    }
    app-icon {
      width: 20px;
      height: 20px;
      color: var(--link);
    }
  `,
})
export class SessionListComponent {
  /**
   * One table serves two fields: the template looks up both the frequency and the day in it, so it
   * must keep labels for both.
   */
  protected readonly sessionsDay = sessionsDay;
  /**
   * The ids must differ within the list, because the template tracks the rows by them.
   */
  readonly sessions = input.required<readonly Session[]>();
}
