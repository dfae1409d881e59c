import { type ApplicationConfig, inject, provideEnvironmentInitializer } from '@angular/core';
import {
  NavigationEnd,
  provideRouter,
  Router,
  RouteReuseStrategy,
  withComponentInputBinding,
  withDisabledInitialNavigation,
  withPreloading,
  withRouterConfig,
} from '@angular/router';
import { DictionaryLoader } from '@core/i18n/dictionary-loader';
import { provideNavigationDirections } from '@core/navigation/directions';
import { IdlePreload } from '@core/navigation/idle-preload';
import { NavigatorService } from '@core/navigation/navigator.service';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { routes } from './app.routes';

export const appConfig: ApplicationConfig = {
  providers: [
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    // The back key also in a browser, where a test presses it.
    provideIonicAngular({ mode: 'md', useSetInputAPI: true, hardwareBackButton: true }),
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
    provideNavigationHistory(),
    provideTranslateService({ loader: provideTranslateLoader(DictionaryLoader) }),
  ],
};

/** Feeds every completed navigation into the history behind the back buttons. */
function provideNavigationHistory() {
  return provideEnvironmentInitializer(() => {
    const navigator = inject(NavigatorService);
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd) navigator.setDefaultHref(event.url);
    });
  });
}
