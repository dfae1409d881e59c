import { Component, effect, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@core/i18n/translate';
import type { Entry } from '@data/messaging/conversation';
import { interval } from 'rxjs';
import { BubbleComponent } from './bubble.component';

/** What stands there at first is no news. Screen readers learn of it a little later than it is drawn. */
const HISTORY_MS = 500;

/** The messages of a chat. As a view of their own they aren't looked at for each letter typed. */
@Component({
  selector: 'app-bubbles',
  imports: [BubbleComponent, TranslatePipe],
  template: `
    @for (entry of entries(); track entry.key) {
      @let before = entries()[$index - 1];
      <!-- It is told once it is sent, in a bubble that takes the place of this one. -->
      @let live = entry.state === 'sending' ? 'off' : null;
      @if (entry.own !== before?.own || (!entry.own && entry.author !== before.author)) {
        <span class="unseen" [attr.aria-live]="live">{{
          entry.own ? ('MESSENGE_YOU' | translate) : entry.author
        }}</span>
      }
      <app-bubble [attr.aria-live]="live" [entry]="entry" [minute]="minute()" />
    }
  `,
  styles: `
    app-bubble {
      margin-top: var(--vq-space-3);
    }
    :not(.own) + :not(.own),
    .own + .own {
      margin-top: var(--vq-space-1);
    }
  `,
  host: { role: 'log', '[attr.aria-live]': "isNews() ? 'polite' : 'off'" },
})
export class BubblesComponent {
  readonly entries = input.required<readonly Entry[]>();
  /** The chat has been read. */
  readonly isLoaded = input.required<boolean>();

  protected readonly isNews = signal(false);
  protected readonly minute = toSignal(interval(60_000));

  constructor() {
    effect((onCleanup) => {
      const start = this.isLoaded() && setTimeout(() => this.isNews.set(true), HISTORY_MS);
      onCleanup(() => clearTimeout(start || undefined));
    });
  }
}
