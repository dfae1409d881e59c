import { Component, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { Entry } from '@data/messaging/conversation';
import { interval } from 'rxjs';
import { BubbleComponent } from './bubble.component';

/** The messages of a chat. As a view of their own they aren't looked at for each letter typed. */
@Component({
  selector: 'app-bubbles',
  imports: [BubbleComponent],
  template: `
    @for (entry of entries(); track entry.key) {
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
  host: { role: 'log' },
})
export class BubblesComponent {
  readonly entries = input.required<readonly Entry[]>();

  protected readonly minute = toSignal(interval(60_000));
}
