import type { Routes } from '@angular/router';
import { signedIn } from '@core/session/auth-guard.service';

/** Addresses below "/app/accounting". */
export const accountingRoutes: Routes = [
  {
    path: 'entries',
    canActivate: [signedIn],
    loadComponent: () => import('./entries-list/entries-list.page').then((m) => m.EntriesListPage),
  },
  {
    path: 'entries-view/:id',
    loadComponent: () => import('./entries-view/entries-view.page').then((m) => m.EntriesViewPage),
  },
];
