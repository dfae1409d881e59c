import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** Helpdesk teams and their tickets. */
export const helpdeskRoutes: Routes = [
  ...guarded({
    path: 'helpdesks',
    children: [
      startsAt('helpdesks'),
      ...soon(
        'helpdesks',
        'helpdesk-view/:id',
        'helpdesk-add',
        'helpdesk-edit/:id',
        'tickets/:pid',
        'ticket-view/:id',
        'ticket-add',
        'ticket-edit/:id',
      ),
    ],
  }),
];
