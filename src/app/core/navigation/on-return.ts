import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Navigation, NavigationEnd, NavigationSkipped, Router } from '@angular/router';
import { filter } from 'rxjs';
import { directionOf, ownPath, pathOf } from './directions';

/**
 * Runs at each later navigation that ends on the page's own address; the one that opened the page doesn't count.
 * Call it in the page's constructor.
 */
export function onReturn(run: () => void): void {
  const router = inject(Router);
  const opening = router.currentNavigation();
  const own = ownPath(router);
  router.events
    .pipe(
      filter((event) => event instanceof NavigationEnd),
      takeUntilDestroyed(inject(DestroyRef)),
    )
    .subscribe((end) => {
      if (end.id !== opening?.id && pathOf(end.urlAfterRedirects) === own) run();
    });
}

/**
 * Runs when the page's own address is asked for while the page is shown: the router goes nowhere then, and no life
 * cycle hook tells of it. Call it in the page's constructor.
 */
export function onOwnAddress(run: (navigation: Navigation | null) => void): void {
  const router = inject(Router);
  const own = ownPath(router);
  router.events
    .pipe(
      filter((event) => event instanceof NavigationSkipped),
      takeUntilDestroyed(inject(DestroyRef)),
    )
    .subscribe(({ url }) => {
      if (pathOf(url) === own) run(router.currentNavigation());
    });
}

/** The same, where it is the menu that asks: by the page's address, or by its area's, which leads on to it. */
export function onAskedAgain(run: () => void): void {
  const router = inject(Router);
  const ifMenu = (navigation: Navigation | null) => {
    if (directionOf(navigation) === 'root') run();
  };
  onOwnAddress(ifMenu);
  onReturn(() => {
    const navigation = router.lastSuccessfulNavigation();
    if (String(navigation?.previousNavigation?.finalUrl) === router.url) ifMenu(navigation);
  });
}
