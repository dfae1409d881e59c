import type { Domain } from '@core/server/types';
import { IN_PROCESS } from './todo.models';

/** The steering group whose open agreements every review follows up. */
const BOARD = 1;

/** Reviews and templates are records of the same model. */
export const allTasks: Domain = [
  ['its_minute', '=', false],
  ['its_template', '=', false],
  ['its_sub_todo', '=', false],
];

export const tasksOfReview = (id: number): Domain => [['note_id', '=', id], ...allTasks];

/** The agreements that are still open, apart from a review's own tasks. */
export const pendingBeside = (ownIds: readonly number[]): Domain => [
  '&',
  ['id', 'not in', ownIds],
  ['its_template', '=', false],
  ['open', '=', true],
  ['its_minute', '=', false],
  ['agreement_state_id', '=', IN_PROCESS],
  ['group_id', '=', BOARD],
];
