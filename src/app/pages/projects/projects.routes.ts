import type { Routes } from '@angular/router';

/** Addresses below "/app/projects". */
export const projectRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'projects' },
  { path: 'projects', loadComponent: () => import('./project-list/project-list.page').then((m) => m.ProjectListPage) },
  {
    path: 'project-view/:id',
    loadComponent: () => import('./project-view/project-view.page').then((m) => m.ProjectViewPage),
  },
  {
    path: 'project-add',
    loadComponent: () => import('./project-edit/project-edit.page').then((m) => m.ProjectEditPage),
  },
  {
    path: 'project-edit/:id',
    loadComponent: () => import('./project-edit/project-edit.page').then((m) => m.ProjectEditPage),
  },
  { path: 'tasks/:pid', loadComponent: () => import('./task-list/task-list.page').then((m) => m.TaskListPage) },
];
