// What a page learns of its own life. Call all of these in its constructor.
import { DestroyRef, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationSkipped, NavigationStart, Router } from '@angular/router';
import { AppShell } from '../phone/app-shell';
import { type Change, Changes } from '../server/changes';
import { pause } from '../tools/pause';
import { Rerun } from '../tools/rerun';
import { isReturn, isShowing, ownPath, pathOf } from './directions';
import { keptState, NavigatorService } from './navigator.service';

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
 * Runs at each showing of a page, once its inputs are bound and before it is drawn: with the state of an opening, be it
 * the first or a later one, also of the address that is shown already; and without any at a return, where everything
 * stays as it was left. The page that is shown when the app is seen again returns as well, under whatever lies over it,
 * such as the sheet that has asked for a photo. A part that is made later counts that as its opening.
 */
export function onShowing(run: (opened?: OpeningState) => void): void {
  const router = inject(Router);
  const own = ownPath(router);
  const making = router.currentNavigation();
  const due = signal<{ opened?: OpeningState } | undefined>({ opened: making?.extras.state ?? {} });
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    // The router skips an opening of the address that is shown.
    if (!(event instanceof NavigationEnd || event instanceof NavigationSkipped) || event.id === making?.id) return;
    const navigation = router.currentNavigation();
    if (pathOf(router.url) === own) due.set(isReturn(navigation) ? {} : { opened: navigation?.extras.state ?? {} });
  });
  inject(AppShell)
    .seenAgain.pipe(takeUntilDestroyed())
    // An opening that is still to run, such as that of a tapped notice, reads by itself.
    .subscribe(() => isShowing(router, own) && due.update((showing) => showing ?? {}));
  effect(() => {
    const showing = due();
    if (!showing) return;
    due.set(undefined);
    untracked(() => run(showing.opened));
  });
}

/**
 * Keeps how a page stands, or a part of it, for the way back to a page that has ended and for a reload: asks for it when
 * it is left. What this gives tells once how the page was left; a later opening begins anew.
 */
export function keepAsLeft<Left>(name: string, now: () => Left): () => Left | undefined {
  const navigator = inject(NavigatorService);
  let left = keptState()?.[name] as Left | undefined;
  onLeaving(() => navigator.keep(name, now()));
  return () => {
    const due = left;
    left = undefined;
    return due;
  };
}

/** Runs when the page is left, or the part of it that calls this ends. A reload leaves the page, too. */
function onLeaving(run: () => void): void {
  const router = inject(Router);
  const own = ownPath(router);
  const leave = () => void (pathOf(router.url) === own && run());
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => event instanceof NavigationStart && leave());
  // For a reload the second comes too late, but iPhones have no other.
  const ends = ['beforeunload', 'pagehide'];
  for (const end of ends) addEventListener(end, leave);
  inject(DestroyRef).onDestroy(() => {
    for (const end of ends) removeEventListener(end, leave);
    leave();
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
    // What has made the change may have led on by now.
    if (isShown()) await renew();
  });
  inject(Changes)
    .all.pipe(takeUntilDestroyed())
    .subscribe((change) => {
      // A form that has saved leads back at once: that return reads by itself.
      if (concerns(change) && isShown()) void renewal.run();
    });
}
