// What a page learns of its own life. Call all of these in its constructor.
import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Navigation, NavigationEnd, NavigationSkipped, Router } from '@angular/router';
import { type Change, Changes } from '../server/changes';
import { pause } from '../tools/pause';
import { Rerun } from '../tools/rerun';
import { isReturn, isShowing, ownPath, pathOf } from './directions';

/** Navigation state that the address' opener handed over. */
export type OpeningState = Readonly<Record<string, unknown>>;

/** Tells whether the page is shown, or is being opened. */
export function injectIsShown(): () => boolean {
  const router = inject(Router);
  const life = inject(DestroyRef);
  const own = ownPath(router);
  return () => !life.destroyed && isShowing(router, own);
}

/**
 * Runs at each later navigation that ends on the page's own address: with its state where the page is opened anew, and
 * without any where it is returned to, and everything stays as it was left. The one that made the page doesn't count.
 */
export function onReturn(run: (opened?: OpeningState) => void): void {
  const router = inject(Router);
  const opening = router.currentNavigation();
  const own = ownPath(router);
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    if (!(event instanceof NavigationEnd) || event.id === opening?.id || pathOf(event.urlAfterRedirects) !== own)
      return;
    const navigation = router.lastSuccessfulNavigation();
    run(isReturn(navigation) ? undefined : (navigation?.extras.state ?? {}));
  });
}

/**
 * Tells, when called once at each showing of a page, how it comes to be shown: with the state of an opening, or without
 * any at a return. The latest navigation may lead elsewhere already, so only those to this page count.
 */
export function injectOpeningState(): () => OpeningState | undefined {
  let state: OpeningState | undefined = inject(Router).currentNavigation()?.extras.state ?? {};
  onReturn((opened) => (state = opened ?? state));
  return () => {
    const opening = state;
    state = undefined;
    return opening;
  };
}

/**
 * Runs when the page's own address is asked for while the page is shown: the router goes nowhere then, and no life
 * cycle hook tells of it.
 */
export function onOwnAddress(run: (navigation: Navigation | null) => void): void {
  const router = inject(Router);
  const own = ownPath(router);
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    if (event instanceof NavigationSkipped && pathOf(event.url) === own) run(router.currentNavigation());
  });
}

/**
 * Renews the page when records that it shows have changed: one renewal for changes that come close together, and none
 * while another runs. A hidden page is asked too whether the change concerns it, but renews itself at its return.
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
