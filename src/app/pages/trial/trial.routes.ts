import type { Routes } from '@angular/router';

/** Pages that show widgets in all their states, for development and tests: "/trial/" and the page's word. */
export const trialRoutes: Routes = [
  { path: 'messages', loadComponent: () => import('./messages.trial').then((m) => m.MessagesTrialPage) },
  { path: 'social-data', loadComponent: () => import('./social-data.trial').then((m) => m.SocialDataTrialPage) },
  { path: 'record-pieces', loadComponent: () => import('./record-pieces.trial').then((m) => m.RecordPiecesTrialPage) },
  { path: 'small-pieces', loadComponent: () => import('./small-pieces.trial').then((m) => m.SmallPiecesTrialPage) },
  { path: 'tiles', loadComponent: () => import('./small-pieces.trial').then((m) => m.TilesTrialPage) },
  { path: 'more-tiles', loadComponent: () => import('./small-pieces.trial').then((m) => m.TilesTrialPage) },
  { path: 'select', loadComponent: () => import('./select.trial').then((m) => m.SelectTrialPage) },
  { path: 'date-field', loadComponent: () => import('./date-field.trial').then((m) => m.DateFieldTrialPage) },
  { path: 'header', loadComponent: () => import('./header.trial').then((m) => m.HeaderTrialPage) },
  { path: 'list-toolbar', loadComponent: () => import('./list-toolbar.trial').then((m) => m.ListToolbarTrialPage) },
  { path: 'partners', loadComponent: () => import('./records.trial').then((m) => m.PartnerListTrialPage) },
  { path: 'partner/:id', loadComponent: () => import('./records.trial').then((m) => m.PartnerViewTrialPage) },
  { path: 'fields', loadComponent: () => import('./fields.trial').then((m) => m.FieldsTrialPage) },
  { path: 'list-tab', loadComponent: () => import('./list-tab.trial').then((m) => m.ListTabTrialPage) },
  { path: 'partner-add', loadComponent: () => import('./records.trial').then((m) => m.PartnerEditTrialPage) },
  { path: 'partner-edit/:id', loadComponent: () => import('./records.trial').then((m) => m.PartnerEditTrialPage) },
  { path: 'wall', loadComponent: () => import('./wall.trial').then((m) => m.WallTrialPage) },
];
