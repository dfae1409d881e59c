import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { pathOf } from './directions';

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
