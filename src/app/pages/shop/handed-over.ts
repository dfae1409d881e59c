import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { asRoot } from '@core/navigation/directions';
import { NavigatorService } from '@core/navigation/navigator.service';
import { injectOpeningState } from '@core/navigation/page-life';
import { CONFIG_PAGE_BACKEND_START } from '../../../config';

/** Opens the start page, with nothing behind it. */
export function injectStartAnew(): (extras?: { replaceUrl: boolean }) => void {
  const router = inject(Router);
  const navigator = inject(NavigatorService);
  return (extras) => {
    navigator.clearHistory();
    void router.navigateByUrl(CONFIG_PAGE_BACKEND_START, { ...asRoot, ...extras });
  };
}

/**
 * For screens that are nothing without the `data` that their opener hands over. Asked in `ionViewWillEnter`, it gives
 * the state of an opening and nothing at a return. Opened without, as by a reload, the screen yields to the start page.
 */
export function injectHandedOver<State>(): () => State | undefined {
  const openingState = injectOpeningState();
  const startAnew = injectStartAnew();
  return () => {
    const state = openingState();
    if (!state || 'data' in state) return state as State | undefined;
    startAnew({ replaceUrl: true });
    return undefined;
  };
}
