import { inject } from '@angular/core';
import { Spoken } from '@core/dialogs/spoken';
import { goOnAfter } from '@core/server/failures';
import { pause } from '@core/tools/pause';
import type { TodoDataService } from '@data/todo/todo-data.service';
import type { TaskRow } from '@data/todo/todo.models';
import type { Action } from '@ui/basics/actions/action-runner';
import { TodoStatusPipe } from '../task-list/todo-status.pipe';

/** A ticked row stays this long where it is: else the second half of a double tap would tick the next one. */
const REST_MS = 400;

/** What a list does about a tick; each step is given the task with its new state. */
interface TickSteps {
  /** At once, and as it was where the server doesn't take it. */
  show(task: TaskRow): void;
  /** Once the server has it. */
  settle(task: TaskRow): unknown;
  /** After a failure: somebody may have deleted the task, and where only the answer was lost it has its new state. */
  renew(): unknown;
}

/** Completes an open task and reopens a completed one. It tells so: the row may go to its group before it is heard. */
export function injectTicking(
  todo: Pick<TodoDataService, 'setOpen'>,
  { show, settle, renew }: TickSteps,
): Action<TaskRow> {
  const spoken = inject(Spoken);
  const status = new TodoStatusPipe();
  return {
    quiet: true,
    run: async (before) => {
      const task = { ...before, open: !before.open };
      show(task);
      try {
        await Promise.all([todo.setOpen(task.id, task.open), pause(REST_MS)]);
      } catch (failure) {
        show(before);
        goOnAfter(failure);
        void renew();
        throw failure;
      }
      spoken.say(status.transform(task.open), task.name);
      settle(task);
    },
  };
}
