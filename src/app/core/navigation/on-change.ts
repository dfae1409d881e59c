import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Change, Changes } from '../server/changes';
import { pause } from '../tools/pause';
import { Rerun } from '../tools/rerun';
import { injectIsShown } from './showing';

/**
 * Renews a page when records that it shows have changed: one renewal for changes that come close together, and none
 * while another runs. A hidden page is asked too whether the change concerns it, but renews itself at its return. Call
 * it in the page's constructor.
 */
export function onChange(concerns: (change: Change) => boolean, renew: () => Promise<unknown>): void {
  const isShown = injectIsShown();
  const renewal = new Rerun(async () => {
    await pause(0);
    await renew();
  });
  inject(Changes)
    .all.pipe(takeUntilDestroyed())
    .subscribe((change) => {
      if (concerns(change) && isShown()) void renewal.run();
    });
}
