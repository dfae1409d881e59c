import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** Events as members find them, and as managers keep them. */
export const eventRoutes: Routes = [
  ...guarded(
    { path: 'my-events', children: [startsAt('my-events'), ...soon('my-events', 'my-event-view/:id')] },
    {
      path: 'events',
      children: [startsAt('events'), ...soon('events', 'event-view/:id', 'event-add', 'event-edit/:id')],
    },
  ),
];
