import type { Routes } from '@angular/router';
import { guarded } from '@core/navigation/routes';

/** Settings and the contact page of a signed-in user. */
export const accountRoutes: Routes = [
  ...guarded(
    { path: 'config', loadComponent: () => import('./config/config.page').then((m) => m.ConfigPage) },
    { path: 'info', loadComponent: () => import('./info/info.page').then((m) => m.InfoPage) },
  ),
];
