import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** Chats, channels and notices. */
export const messagingRoutes: Routes = [
  ...guarded({
    path: 'chat',
    children: [
      startsAt('communication-messenger'),
      ...soon('communication-messenger', 'communication-messenger-view/:id', 'communication-messenger-add'),
    ],
  }),
  ...soon('notifications'),
];
