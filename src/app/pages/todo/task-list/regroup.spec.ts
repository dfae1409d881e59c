/*
 * Runs regroup against a real RecordList whose server is two in-memory functions over one array of
 * tasks. The helper byStages opens the list with its groups, then each case flips a stored task,
 * calls regroup, and compares the ids and the count of each group. The number of group reads tells
 * the two ways apart: 1 means that the row was moved in place, 2 that the list was read again.
 */
import type { Domain } from '@core/server/types';
import type { TaskRow } from '@data/todo/todo.models';
import { type ListServices, RecordList } from '@ui/records/record-list/record-list';
import { expect, it, vi } from 'vitest';
import { eventually } from '../../../../testing/waiting';
import { regroup } from './regroup';

type Stored = TaskRow & { agreement_state_id: number };

/** A list by stages, all of them open, over tasks in the stages given. */
async function byStages(...stages: number[]) {
  const tasks = stages.map((stage, i): Stored => {
    return { id: i + 1, name: '', its_favorite: false, open: stage !== 2, agreement_state_id: stage };
  });
  // Both reads filter the live array at each call, so a task changed there turns up in its new
  // stage at the next read.
  const inStage = (stage: unknown) => tasks.filter((task) => task.agreement_state_id === stage);
  const readGroup4List = vi.fn(async () =>
    [1, 2, 3]
      .filter((stage) => inStage(stage).length)
      .map((stage) => ({
        agreement_state_id: [stage, `Stage ${stage}`],
        agreement_state_id_count: inStage(stage).length,
        __domain: [['agreement_state_id', '=', stage]],
      })),
  );
  const searchRead4List = async (_model: string, domain: Domain) => {
    // The stage is the third part of the first domain term, as the group's __domain gives it. Rows
    // are copied, so a change to a stored task doesn't reach the list by itself.
    const records = inStage(domain[0]![2]).map((task) => ({ ...task }));
    return { records, length: records.length };
  };
  const loading = { during: <T>(work: Promise<T>) => work };
  const list = new RecordList<TaskRow>(
    {
      model: '',
      fields: [],
      withoutPager: true,
      groups: [[2, 'COMUN_STATE', 'agreement_state_id']],
      startsWith: { grouping: 2 },
    },
    { odoo: { readGroup4List, searchRead4List }, loading, translate: String } as unknown as ListServices,
  );
  await list.enter();
  await Promise.all(list.groups().map((group) => list.toggleGroup(group)));
  return { list, tasks, readGroup4List };
}

it.each([
  ['moves a completed task in place', [1, 1, 2], 1, { 1: [2], 2: [3, 1] }, 1],
  ['moves a reopened one back', [1, 2, 2], 2, { 1: [1, 2], 2: [3] }, 1],
  ['reads again for a task of a third stage', [1, 2, 3], 3, { 1: [1], 2: [2, 3] }, 2],
])('%s', async (_, stages, id, groups, groupReads) => {
  const { list, tasks, readGroup4List } = await byStages(...stages);
  const task = tasks[id - 1]!;
  // The whole literal is worked out before it is assigned, so both values come from the old state:
  // an open task gets open false and stage 2, a completed one open true and stage 1.
  Object.assign(task, { open: !task.open, agreement_state_id: task.open ? 2 : 1 });
  await regroup(list, task);
  await eventually(() => {
    const shown = list.groups().map(({ key, paged }) => [key, paged.records().map((row) => row.id)]);
    expect(Object.fromEntries(shown)).toEqual(groups);
  });
  expect(list.groups().map((group) => group.count())).toEqual(Object.values(groups).map((ids) => ids.length));
  expect(readGroup4List).toHaveBeenCalledTimes(groupReads);
});
