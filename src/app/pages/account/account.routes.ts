import type { Routes } from '@angular/router';

/** Settings and the contact page of a signed-in user. */
export const accountRoutes: Routes = [
  { path: 'config', loadComponent: () => import('./config/config.page').then((m) => m.ConfigPage) },
  { path: 'info', loadComponent: () => import('./info/info.page').then((m) => m.InfoPage) },
];
