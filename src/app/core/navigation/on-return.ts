import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationSkipped, Router } from '@angular/router';
import { filter } from 'rxjs';
import { directionOf, pathOf } from './directions';

/**
 * Runs at each later navigation that ends on the page's own address; the one that opened the page doesn't count.
 * Call it in the page's constructor.
 */
export function onReturn(run: () => void): void {
  const router = inject(Router);
  const opening = router.currentNavigation();
  const own = pathOf(String(opening?.finalUrl ?? router.url));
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
 * Runs when the menu asks for the page's own address while the page is shown: the router goes nowhere then, and no
 * life cycle hook tells of it. Call it in the page's constructor.
 */
export function onAskedAgain(run: () => void): void {
  const router = inject(Router);
  const own = pathOf(String(router.currentNavigation()?.finalUrl ?? router.url));
  router.events
    .pipe(
      filter((event) => event instanceof NavigationSkipped),
      takeUntilDestroyed(inject(DestroyRef)),
    )
    .subscribe(({ url }) => {
      if (pathOf(url) === own && directionOf(router.currentNavigation()) === 'root') run();
    });
}
