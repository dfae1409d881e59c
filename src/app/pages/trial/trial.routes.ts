import type { Routes } from '@angular/router';

/** Pages that show widgets in all their states, for development and tests: "/trial/" and the page's word. */
export const trialRoutes: Routes = [
  { path: 'directory', loadComponent: () => import('./directory.trial').then((m) => m.DirectoryTrialPage) },
  { path: 'social-data', loadComponent: () => import('./social-data.trial').then((m) => m.SocialDataTrialPage) },
  { path: 'select', loadComponent: () => import('./select.trial').then((m) => m.SelectTrialPage) },
  { path: 'date-field', loadComponent: () => import('./date-field.trial').then((m) => m.DateFieldTrialPage) },
  { path: 'list-toolbar', loadComponent: () => import('./list-toolbar.trial').then((m) => m.ListToolbarTrialPage) },
];
