/*
 * Maps the addresses under `projects` to the pages for projects and tasks, each loaded only when
 * its route is first visited. Adding and editing share one page for projects and one for tasks;
 * the `:id` in the address is what sets an edit apart from a new record. Parameter names matter,
 * as `tasks/:pid` has to match the `pid` input of the task list.
 */
import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/** Projects and their tasks. */
export const projectRoutes: Routes = [
  {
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
        // The same page as `project-edit/:id`, but reached without an id.
        loadComponent: () => import('./project-edit/project-edit.page').then((m) => m.ProjectEditPage),
      },
      {
        path: 'project-edit/:id',
        loadComponent: () => import('./project-edit/project-edit.page').then((m) => m.ProjectEditPage),
      },
      { path: 'tasks/:pid', loadComponent: () => import('./task-list/task-list.page').then((m) => m.TaskListPage) },
      { path: 'task-view/:id', loadComponent: () => import('./task-view/task-view.page').then((m) => m.TaskViewPage) },
      { path: 'task-add', loadComponent: () => import('./task-edit/task-edit.page').then((m) => m.TaskEditPage) },
      { path: 'task-edit/:id', loadComponent: () => import('./task-edit/task-edit.page').then((m) => m.TaskEditPage) },
    ],
  },
];
