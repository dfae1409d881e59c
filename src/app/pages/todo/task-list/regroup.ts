import { DONE, IN_PROCESS, type TaskRow } from '@data/todo/todo.models';
import type { RecordList } from '@ui/records/record-list/record-list';

/** By the term of a grouping: the groups of open and of completed tasks. */
const SIDES: Record<string, [open: unknown, completed: unknown]> = {
  open: [true, false],
  agreement_state_id: [IN_PROCESS, DONE],
};

/** Takes a ticked task to its new group. Where the list can't be sure of its counts, it reads them again. */
export async function regroup(list: RecordList<TaskRow>, task: TaskRow): Promise<void> {
  // A read that was answered meanwhile may show the task as it was.
  list.patch(task, { open: task.open });
  const sides = SIDES[list.choices.grouping()?.parameter ?? ''];
  if (!sides) return;
  const [to, from] = task.open ? sides : [sides[1], sides[0]];
  const isReading = list.isLoading() || list.groups().some((group) => group.paged.isReading());
  await (isReading || list.groupOf(task.id)?.key !== from ? list.reload() : list.moveToGroup(task, to));
}
