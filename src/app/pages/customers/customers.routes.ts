/*
 * Maps addresses to pages whose code is loaded when a route needs it. The list and the view each
 * serve two routes; `side` in the route's data marks the vendors' ones.
 */
import type { Routes } from '@angular/router';

/**
 * A function, so the import starts when a route calls it and not when this module loads.
 */
const list = () => import('./client-list/client-list.page').then((m) => m.ClientListPage);
const view = () => import('./client-view/client-view.page').then((m) => m.ClientViewPage);

/** Below "/app/sales": customers, vendors and meetings. */
export const customerRoutes: Routes = [
  { path: 'clients', loadComponent: list },
  { path: 'client-view/:id', loadComponent: view },
  { path: 'partners', data: { side: 'purchases' }, loadComponent: list },
  { path: 'partner-view/:id', data: { side: 'purchases' }, loadComponent: view },
  { path: 'meetings', loadComponent: () => import('./meeting-list/meeting-list.page').then((m) => m.MeetingListPage) },
];
