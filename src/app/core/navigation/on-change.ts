import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { type Change, Changes } from '../server/changes';
import { pause } from '../tools/pause';
import { Rerun } from '../tools/rerun';
import { isShowing, ownPath } from './directions';

/**
 * Renews a page when records that it shows have changed: one renewal for changes that come close together, and none
 * while another runs. While the page is hidden it does nothing, since a return reads again. Call it in the page's
 * constructor.
 */
export function onChange(concerns: (change: Change) => boolean, renew: () => Promise<unknown>): void {
  const router = inject(Router);
  const own = ownPath(router);
  const renewal = new Rerun(async () => {
    await pause(0);
    await renew();
  });
  inject(Changes)
    .all.pipe(takeUntilDestroyed())
    .subscribe((change) => {
      if (isShowing(router, own) && concerns(change)) void renewal.run();
    });
}
