/*
 * Maps the addresses below `genericgroups` to four pages, each of which is loaded only when its
 * route is first opened. The view and the edit page take the group's id from the path.
 */
import type { Routes } from '@angular/router';

/** Where people keep their own businesses and groups. */
export const groupAdminRoutes: Routes = [
  {
    path: 'genericgroups',
    children: [
      {
        path: 'my-genericgroups',
        loadComponent: () => import('./my-genericgroups/my-genericgroups.page').then((m) => m.MyGenericGroupsPage),
      },
      {
        path: 'my-genericgroups-config',
        loadComponent: () =>
          import('./my-genericgroups-config/my-genericgroups-config.page').then((m) => m.MyGenericGroupsConfigPage),
      },
      {
        path: 'genericgroup-view/:id',
        // A path parameter is text, such as '12'; the page's read rejects an id that has turned
        // into NaN.
        loadComponent: () => import('./genericgroup-view/genericgroup-view.page').then((m) => m.GenericgroupViewPage),
      },
      {
        path: 'genericgroup-edit/:id',
        loadComponent: () => import('./genericgroup-edit/genericgroup-edit.page').then((m) => m.GenericgroupEditPage),
      },
    ],
  },
];
