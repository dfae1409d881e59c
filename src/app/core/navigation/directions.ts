import { inject, provideEnvironmentInitializer } from '@angular/core';
import { type Navigation, NavigationEnd, NavigationSkipped, NavigationStart, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

type Direction = 'forward' | 'back' | 'root';

/** Extras of a navigation that replaces every open page: `router.navigateByUrl(url, asRoot)`. */
export const asRoot = { info: { direction: 'root' as Direction } };
/** Extras of a navigation that returns, with the backward transition. */
export const asBack = { info: { direction: 'back' as Direction } };

/**
 * Lets a direction travel with its own navigation. Set on the controller beforehand, it would leak into the
 * next navigation whenever this one is skipped, and a tapped list would vanish.
 */
export function provideNavigationDirections() {
  return provideEnvironmentInitializer(() => {
    const controller = inject(NavController);
    const router = inject(Router);
    let place = placeOf(history.state);
    router.events.subscribe((event) => {
      if (event instanceof NavigationStart) {
        const navigation = router.currentNavigation()!;
        // The browser doesn't say which way its step leads.
        if (event.navigationTrigger === 'popstate') {
          const isBack = event.restoredState && placeOf(event.restoredState) <= place;
          Object.assign(navigation.extras, isBack ? asBack : asForward);
        }
        const direction = directionOf(navigation);
        if (direction) controller.setDirection(direction);
      } else if (event instanceof NavigationEnd || event instanceof NavigationSkipped) {
        const navigation = router.currentNavigation();
        // After a save, two entries of the browser may stand for one screen: a step between them opens nothing.
        if (event instanceof NavigationSkipped && navigation?.trigger === 'popstate' && placeOf(history.state) >= 0)
          Object.assign(navigation.extras, asBack);
        controller.setDirection('auto' as Direction);
        place = placeOf(history.state);
      }
    });
  });
}

const asForward = { info: { direction: 'forward' as Direction } };

/** Where the router has put an entry in the browser's history. What lies before its own entries has no place. */
const placeOf = (entry: unknown) => (entry as { ɵrouterPageId?: number } | null)?.ɵrouterPageId ?? -1;

/** Whether a navigation returns to an earlier page, by a button of the app or the browser's. */
export const isReturn = (navigation: Navigation | null) => directionOf(navigation) === 'back';

export const directionOf = (navigation: Navigation | null) =>
  (navigation?.extras.info as { direction?: Direction } | undefined)?.direction;

/** The path of an address, without query and fragment. */
export const pathOf = (address: string) => address.split(/[?#]/)[0]!;

/** The path of the page that is being built. Ask in its constructor. */
export const ownPath = (router: Router) => pathOf(String(router.currentNavigation()?.finalUrl ?? router.url));

/** Whether the screen at `path` is shown or is being opened. */
export function isShowing(router: Router, path: string): boolean {
  const opening = router.currentNavigation()?.finalUrl ?? router.currentNavigation()?.initialUrl;
  return pathOf(String(opening ?? router.url)) === path;
}
