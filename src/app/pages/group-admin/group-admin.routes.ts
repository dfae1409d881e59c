import type { Routes } from '@angular/router';
import { soon } from '../soon/soon';

/** Where people keep their own businesses and groups. */
export const groupAdminRoutes: Routes = [
  {
    path: 'genericgroups',
    children: [
      ...soon('genericgroup-view/:id', 'genericgroup-edit/:id', 'my-genericgroups', 'my-genericgroups-config'),
    ],
  },
];
