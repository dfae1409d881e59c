import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** To-do tasks, notebooks and reviews. */
export const todoRoutes: Routes = [
  ...guarded({
    path: 'todo',
    children: [
      startsAt('task'),
      ...soon(
        'task',
        'task/:update',
        'task-edit',
        'task-edit/:id',
        'task-right-menu',
        'task-left-menu',
        'review-edit',
        'review-edit/:id',
        'notebook-edit',
        'notebook-edit/:id',
        'task-view/:id',
        'review-view/:id',
        'notebook-view/:id',
      ),
    ],
  }),
];
