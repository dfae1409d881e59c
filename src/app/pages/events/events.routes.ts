/*
 * Maps two branches of addresses, one for members and one for managers, to their pages. Each
 * page's code is imported when its route is first needed.
 */
import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/**
 * Adding and editing share this page. Only the edit route has an `id` in its address, so the page
 * must also work without one.
 */
const editPage = () => import('./event-edit/event-edit.page').then((m) => m.EventEditPage);

/** Events as members find them, and as managers keep them. */
export const eventRoutes: Routes = [
  {
    path: 'my-events',
    children: [
      startsAt('my-events'),
      {
        path: 'my-events',
        loadComponent: () => import('./my-event-list/my-event-list.page').then((m) => m.MyEventListPage),
      },
      {
        path: 'my-event-view/:id',
        loadComponent: () => import('./my-event-view/my-event-view.page').then((m) => m.MyEventViewPage),
      },
    ],
  },
  {
    path: 'events',
    children: [
      startsAt('events'),
      { path: 'events', loadComponent: () => import('./event-list/event-list.page').then((m) => m.EventListPage) },
      {
        path: 'event-view/:id',
        loadComponent: () => import('./event-view/event-view.page').then((m) => m.EventViewPage),
      },
      { path: 'event-add', loadComponent: editPage },
      { path: 'event-edit/:id', loadComponent: editPage },
    ],
  },
];
