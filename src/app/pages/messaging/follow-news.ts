import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { CommunicationService } from '@core/messages/communication.service';
import { injectIsShown } from '@core/navigation/page-life';
import { filter, fromEvent, interval, map, merge, tap } from 'rxjs';

const RETRY_MS = 4000;

/**
 * Lets a page read again at each news while it is shown. A gap in the line ends the wait for news and fails reads:
 * every few seconds the wait is taken up again, and a screen that `isBehind` reads. Call it in the page's constructor.
 */
export function followNews(read: () => unknown, isBehind: () => boolean): void {
  const isShown = injectIsShown();
  const communication = inject(CommunicationService);
  const news = communication.getChatEvents().pipe(filter(({ event }) => event === 'communication:poll_update'));
  // After a longer gap the server no longer knows what the wait has missed.
  const gapEnds = fromEvent(window, 'online');

  communication.poll();
  merge(merge(news, gapEnds).pipe(map(() => true)), interval(RETRY_MS).pipe(map(isBehind)))
    .pipe(
      filter(isShown),
      tap(() => communication.poll()),
      filter(Boolean),
      takeUntilDestroyed(),
    )
    .subscribe(() => read());
}
