import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/** The start page, and what is written there. */
export const wallRoutes: Routes = [
  {
    path: 'wall',
    children: [
      startsAt('wall-list'),
      { path: 'wall-list', loadComponent: () => import('./wall-list/wall-list.page').then((m) => m.WallListPage) },
      { path: 'publish', loadComponent: () => import('./publish/publish.page').then((m) => m.WallPublishPage) },
      { path: 'comment', loadComponent: () => import('./comment/wall-comment.page').then((m) => m.WallCommentPage) },
    ],
  },
];
