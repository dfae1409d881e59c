import { afterRenderEffect, Component, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@core/i18n/translate';
import type { Entry } from '@data/messaging/conversation';
import { interval } from 'rxjs';
import { BubbleComponent } from './bubble.component';

/** The messages of a chat. As a view of their own they aren't looked at for each letter typed. */
@Component({
  selector: 'app-bubbles',
  imports: [BubbleComponent, TranslatePipe],
  template: `
    @for (entry of entries(); track entry.key) {
      @let before = entries()[$index - 1];
      @if (entry.own !== before?.own || (!entry.own && entry.author !== before.author)) {
        <span class="unseen">{{ entry.own ? ('MESSENGE_YOU' | translate) : entry.author }}</span>
      }
      <app-bubble [entry]="entry" [minute]="minute()" />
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
  // What stands there at first is no news.
  host: { '[attr.role]': 'hasBegun() ? "log" : null' },
})
export class BubblesComponent {
  readonly entries = input.required<readonly Entry[]>();

  protected readonly hasBegun = signal(false);
  protected readonly minute = toSignal(interval(60_000));

  constructor() {
    afterRenderEffect(() => this.hasBegun.set(this.entries().length > 0));
  }
}
