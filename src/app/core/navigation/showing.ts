import { inject } from '@angular/core';
import { Router } from '@angular/router';

/** Navigation state that the address' opener handed over. */
export type OpeningState = Readonly<Record<string, unknown>>;

/**
 * Tells, when called in a page's `ionViewWillEnter`, how the page comes to be shown: opened anew, with the state that
 * its opener handed over, or returned to (undefined), when everything stays as it was left.
 */
export function injectOpeningState(): () => OpeningState | undefined {
  const router = inject(Router);
  let isFirst = true;
  return () => {
    const navigation = router.lastSuccessfulNavigation();
    const info = navigation?.extras.info as { direction?: string } | undefined;
    const isReturn = !isFirst && (navigation?.trigger === 'popstate' || info?.direction === 'back');
    isFirst = false;
    return isReturn ? undefined : ((navigation?.extras.state as OpeningState | undefined) ?? {});
  };
}
