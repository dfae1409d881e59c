import { type ApplicationConfig, inject, provideEnvironmentInitializer } from '@angular/core';
import {
  NavigationEnd,
  NavigationError,
  NavigationStart,
  provideRouter,
  Router,
  withComponentInputBinding,
  withDisabledInitialNavigation,
  withPreloading,
  withRouterConfig,
} from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { provideKit } from '@core/kit';
import { provideNavigationDirections } from '@core/navigation/directions';
import { IdlePreload } from '@core/navigation/idle-preload';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import { routes } from './app.routes';

export const appConfig: ApplicationConfig = {
  providers: [
    provideKit(),
    provideRouter(
      routes,
      withComponentInputBinding(),
      // The root component chooses the first screen.
      withDisabledInitialNavigation(),
      withPreloading(IdlePreload),
      // Without it a refused browser back skips a page the next time.
      withRouterConfig({ canceledNavigationResolution: 'computed' }),
    ),
    provideNavigationDirections(),
    provideOverlayEnd(),
    provideNavigationFailure(),
  ],
};

/**
 * What lies over a screen ends with it: a tapped notice or a lost session leads on from underneath. So does a question,
 * which would seem to be about the next screen's record.
 */
function provideOverlayEnd() {
  return provideEnvironmentInitializer(() => {
    const menu = inject(SideMenuControl);
    let over: (() => unknown)[] = [];
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationStart) {
        const sheets = document.querySelectorAll<HTMLIonModalElement>('ion-modal, ion-popover, ion-alert.question');
        over = [...sheets].map((sheet) => () => sheet.dismiss());
        if (menu.isOpen()) over.push(() => menu.close());
      } else if (event instanceof NavigationEnd) over.forEach((end) => end());
    });
  });
}

/** In a browser, a screen's code comes over the line: a tap that leads nowhere says why. */
function provideNavigationFailure() {
  return provideEnvironmentInitializer(() => {
    const loading = inject(LoadingService);
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationError) loading.showError();
    });
  });
}
