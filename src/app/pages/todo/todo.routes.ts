import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';
import { TODO } from './addresses';

/**
 * Serves four addresses. The two menu addresses have no `:update` in their path, so they pass
 * `update` or `sheet` as data: `task-right-menu` gives `update: 'tasks'`, the word that
 * `task/tasks` carries in its path.
 */
const home = () => import('./task/task.page').then((m) => m.TaskPage);
/**
 * Used with and without `:id`, so the page has to cope with a missing id.
 */
const notebookEdit = () => import('./notebook-edit/notebook-edit.page').then((m) => m.NotebookEditPage);
const reviewEdit = () => import('./review-edit/review-edit.page').then((m) => m.ReviewEditPage);
const ofNotebooks = { before: TODO.notebooks };
const ofTasks = { before: TODO.tasks };
const ofReviews = { before: TODO.reviews };

/** To-do tasks, notebooks and reviews. */
export const todoRoutes: Routes = [
  {
    path: 'todo',
    children: [
      startsAt('task'),
      { path: 'task', loadComponent: home },
      { path: 'task/:update', loadComponent: home },
      { path: 'task-edit', pathMatch: 'full', redirectTo: 'task/tasks' },
      {
        path: 'task-edit/:id',
        loadComponent: () => import('./task-edit/task-edit.page').then((m) => m.TaskEditPage),
        data: ofTasks,
      },
      { path: 'task-right-menu', loadComponent: home, data: { update: 'tasks', sheet: 'right' } },
      { path: 'task-left-menu', loadComponent: home, data: { sheet: 'left' } },
      { path: 'review-edit', loadComponent: reviewEdit, data: ofReviews },
      { path: 'review-edit/:id', loadComponent: reviewEdit, data: ofReviews },
      { path: 'notebook-edit', loadComponent: notebookEdit, data: ofNotebooks },
      { path: 'notebook-edit/:id', loadComponent: notebookEdit, data: ofNotebooks },
      {
        path: 'task-view/:id',
        loadComponent: () => import('./task-view/task-view.page').then((m) => m.TaskViewPage),
        data: ofTasks,
      },
      {
        path: 'review-view/:id',
        loadComponent: () => import('./review-view/review-view.page').then((m) => m.ReviewViewPage),
        data: ofReviews,
      },
      {
        path: 'notebook-view/:id',
        loadComponent: () => import('./notebook-view/notebook-view.page').then((m) => m.NotebookViewPage),
        data: ofNotebooks,
      },
    ],
  },
];
