import type { Routes } from '@angular/router';

/** The search through the whole network. */
export const searchRoutes: Routes = [
  { path: 'search', loadComponent: () => import('./search.page').then((m) => m.SearchPage) },
];
