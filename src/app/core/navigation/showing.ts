import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { isReturn } from './directions';
import { onReturn } from './on-return';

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
