import type { Routes } from '@angular/router';

/** Pages that show widgets in all their states, for development and tests: "/trial/" and the page's word. */
export const trialRoutes: Routes = [
  { path: 'select', loadComponent: () => import('./select.trial').then((m) => m.SelectTrialPage) },
  { path: 'date-field', loadComponent: () => import('./date-field.trial').then((m) => m.DateFieldTrialPage) },
];
