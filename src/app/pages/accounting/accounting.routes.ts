import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** The accounting menus, journal entries and reports. */
export const accountingRoutes: Routes = [
  ...guarded({
    path: 'accounting',
    children: [
      startsAt('dashboard'),
      ...guarded({
        path: 'entries',
        loadComponent: () => import('./entries-list/entries-list.page').then((m) => m.EntriesListPage),
      }),
      {
        path: 'entries-view/:id',
        loadComponent: () => import('./entries-view/entries-view.page').then((m) => m.EntriesViewPage),
      },
      ...soon(
        'dashboard',
        'sales',
        'purchases',
        'reports',
        'report-general-ledger',
        'report-trial-balance',
        'report-balance-sheet',
        'report-profit-and-loss',
        'report-financial',
      ),
    ],
  }),
];
