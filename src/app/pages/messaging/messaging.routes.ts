/*
 * Maps the paths of chats and notices to their pages. Each page comes from a dynamic import inside
 * a function, so its code is fetched when the route is needed and not with this list.
 */
import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/** Chats, channels and notices. */
export const messagingRoutes: Routes = [
  {
    path: 'chat',
    children: [
      startsAt('communication-messenger'),
      {
        path: 'communication-messenger',
        loadComponent: () => import('./messenger/messenger.page').then((m) => m.MessengerPage),
      },
      {
        path: 'communication-messenger-view/:id',
        // The page reads `:id` once from the route's snapshot and turns it into a number.
        loadComponent: () => import('./messenger-view/messenger-view.page').then((m) => m.MessengerViewPage),
      },
      {
        path: 'communication-messenger-add',
        loadComponent: () => import('./messenger-add/messenger-add.page').then((m) => m.MessengerAddPage),
      },
    ],
  },
  {
    path: 'notifications',
    loadComponent: () => import('./notification-list/notification-list.page').then((m) => m.NotificationListPage),
  },
];
