import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** Projects and their tasks. */
export const projectRoutes: Routes = [
  ...guarded({
    path: 'projects',
    children: [
      startsAt('projects'),
      {
        path: 'projects',
        loadComponent: () => import('./project-list/project-list.page').then((m) => m.ProjectListPage),
      },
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
      ...soon('task-view/:id', 'task-add', 'task-edit/:id'),
    ],
  }),
];
