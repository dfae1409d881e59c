import type { Pair, RecordRow, Text } from '@core/server/types';
import { codeTone } from '../code-tone';
import { names } from '../names';

export const notebookListModel = names('todo_book_count responsible_id name its_default its_favorite');
export const notebookViewModel = names('todo_book_count description responsible_id book_todo_ids name display_name');
/**
 * Without the memo, so taskText can't take these rows.
 */
export const taskListModel = names('open name its_favorite');
export const taskViewModel = names(`project_user_id new_project_key new_project_name task_id project_id user_task_id
  task_type_id agreement_state_id open memo name user_id note_id`);
export const reviewListModel = names('name create_date group_id agreement_count pending_agreement_count');
/**
 * Asks for create_date, user_id, its_minute and write_date too, which Review doesn't declare; a
 * caller of readReview that needs them has to give its own type.
 */
export const reviewViewModel = names(`pending_agreement_count store_stage_id template_id create_date user_id
  agreement_count memo group_id name attendees_ids its_minute write_date`);
export const reviewEditModel = names(`pending_agreement_count store_stage_id template_id agreement_count memo group_id
  name attendees_ids`);

/** The server's ids of a task's stages. Ticking a task off takes it from the first to the second. */
export const IN_PROCESS = 1;
export const DONE = 2;
/**
 * The codes are given as text, '1' and '2', while pendingBeside compares with the number.
 */
export const stageTone = codeTone({ underWay: [String(IN_PROCESS)], settled: [String(DONE)] });

export interface NotebookRow extends RecordRow {
  name: string;
  responsible_id: Pair;
  todo_book_count: number;
  its_default: boolean;
  its_favorite: boolean;
}

export interface Notebook extends RecordRow {
  name: string;
  display_name: string;
  description: Text;
  responsible_id: Pair;
  todo_book_count: number;
  /**
   * Ids only: readNotebook fetches the tasks themselves in a second read.
   */
  book_todo_ids: number[];
}

export interface TaskRow extends RecordRow {
  name: Text;
  /** Not completed yet. */
  open: boolean;
  its_favorite: boolean;
}

export interface Task extends RecordRow {
  name: Text;
  memo: Text;
  /**
   * Separate from the stage: pendingBeside asks for open tasks that are also in stage 1.
   */
  open: boolean;
  user_id: Pair;
  agreement_state_id: Pair;
  /** The review in which it was agreed. */
  note_id: Pair;
  new_project_name: Text;
  new_project_key: Text;
  project_user_id: Pair;
  project_id: Pair;
  user_task_id: Pair;
  task_type_id: Pair;
  /** The project task that was made of it. */
  task_id: Pair;
}

/**
 * Both counts may be absent, so whoever shows them has to allow for undefined.
 */
export interface ReviewCounts extends RecordRow {
  agreement_count?: number;
  pending_agreement_count?: number;
}

export interface ReviewRow extends ReviewCounts {
  name: Text;
  create_date: Text;
  group_id: Pair;
}

/** The minutes of a meeting. */
export interface Review extends ReviewCounts {
  name: Text;
  memo: Text;
  group_id: Pair;
  template_id: Pair;
  store_stage_id: Pair;
  attendees_ids: number[];
}
