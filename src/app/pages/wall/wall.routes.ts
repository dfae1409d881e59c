import type { Routes } from '@angular/router';

/** Addresses below "/app/wall". */
export const wallRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'wall-list' },
  { path: 'wall-list', loadComponent: () => import('./wall-list/wall-list.page').then((m) => m.WallListPage) },
  { path: 'publish', loadComponent: () => import('./publish/publish.page').then((m) => m.WallPublishPage) },
  { path: 'comment', loadComponent: () => import('./comment/wall-comment.page').then((m) => m.WallCommentPage) },
];
