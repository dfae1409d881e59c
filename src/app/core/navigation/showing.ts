import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { isReturn, isShowing, ownPath } from './directions';
import { onReturn } from './on-return';

/** Tells whether the page is shown, or is being opened. Call it in the page's constructor. */
export function injectIsShown(): () => boolean {
  const router = inject(Router);
  const own = ownPath(router);
  return () => isShowing(router, own);
}

/** Navigation state that the address' opener handed over. */
export type OpeningState = Readonly<Record<string, unknown>>;

/**
 * Tells, when called once at each showing of a page, how it comes to be shown: opened anew, with the state that its
 * opener handed over, or returned to (undefined), when everything stays as it was left. The latest navigation may
 * lead elsewhere already, so only those to this page count.
 */
export function injectOpeningState(): () => OpeningState | undefined {
  const router = inject(Router);
  let state: OpeningState | undefined = router.currentNavigation()?.extras.state ?? {};
  onReturn(() => {
    const navigation = router.lastSuccessfulNavigation();
    if (!isReturn(navigation)) state = navigation?.extras.state ?? {};
  });
  return () => {
    const opening = state;
    state = undefined;
    return opening;
  };
}
