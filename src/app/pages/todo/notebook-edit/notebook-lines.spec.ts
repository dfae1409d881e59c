/*
 * Tests the task editor without a form or server: a stub host supplies a fixed owner and the
 * answer for later reads. The cases cover typing, saving, sorting, reloading and the handover
 * between two forms.
 */
import type { TaskRow } from '@data/todo/todo.models';
import { expect, it } from 'vitest';
import { NotebookLines } from './notebook-lines';

const task = (id: number, open = true, name = `Task ${id}`): TaskRow => ({ id, name, open, its_favorite: false });

/**
 * The rows start with saved, while reload gets later. By default both are the same, so a test
 * passes the second list only to simulate a change on the server.
 */
function linesOf(saved: TaskRow[] = [], later = saved) {
  const lines = new NotebookLines({ owner: () => 7, read: async () => later });
  lines.fill(saved);
  return lines;
}
const names = (lines: NotebookLines) => lines.rows().map(({ name }) => name);

// Each row gives the successive contents of the box and the names expected, newest first. For
// 'mi\nlk' the text without its break equals the earlier 'milk', so the whole word becomes one
// task; 'milk\n' after 'mlik' differs, so the corrected text is taken.
it.each([
  ['Enter at the end', [' a < b ', ' a < b \n'], [' a < b ']],
  ['Enter in the middle', ['milk', 'mi\nlk'], ['milk']],
  ['Enter along with a correction', ['mlik', 'milk\n'], ['milk']],
  ['Enter in an empty box', ['\n', ' ', ' \n'], []],
  ['pasted lines', ['one\ntwo\n'], ['one\ntwo']],
  ['two lines', ['one\n', 'two\n'], ['two', 'one']],
])('takes %s', (_, texts, added) => {
  const lines = linesOf();
  for (const text of texts) lines.type(text);
  expect([names(lines), lines.entry()]).toEqual([added, '']);
});

it('saves what is left in the box, once, and leaves the saved tasks alone', async () => {
  const lines = linesOf([task(9)]);
  lines.type(`a < b ${'x'.repeat(40)}`);
  await lines.finish();
  // The first call emptied the box, so the second adds nothing.
  await lines.finish();
  // The name is cut to 30 characters, 6 of 'a < b ' and 24 of x, while the memo keeps all 40 and
  // is escaped as HTML.
  const created = { name: `a < b ${'x'.repeat(24)}`, memo: `a &lt; b ${'x'.repeat(40)}`, user_id: 7, open: true };
  expect(lines.commands()).toEqual([[0, false, expect.objectContaining(created)]]);
});

it('puts a ticked task before those that were done already', () => {
  const lines = linesOf([task(1), task(2), task(3, false)]);
  // The sort is stable: 2 is the only open task left and goes first, and 1 stays ahead of 3.
  lines.patch(task(1), { open: false });
  lines.orderTasks();
  expect(lines.rows().map(({ id }) => id)).toEqual([2, 1, 3]);
});

it('keeps unsaved lines through a return, and drops a task that is gone', async () => {
  const lines = linesOf([task(1), task(2)], [task(2, true, 'Renamed')]);
  lines.type('New\n');
  await lines.reload();
  expect(names(lines)).toEqual(['New', 'Renamed']);
});

it('lets a late read take back neither a tick nor a line that came meanwhile', async () => {
  const lines = linesOf([task(1)], [task(1, true, 'Renamed')]);
  // Not awaited yet: reload has noted the current row objects, and the patch then replaces one.
  // That row takes the new name but keeps its own tick.
  const reading = lines.reload();
  lines.patch(task(1), { open: false });
  lines.type('New\n');
  await reading;
  expect(lines.rows()).toMatchObject([{ name: 'New' }, { name: 'Renamed', open: false }]);
});

it('takes over what was typed in an earlier form, beside the tasks as they are now', () => {
  const earlier = linesOf([task(1), task(2)]);
  for (const text of ['one\n', 'two\n', 'thr']) earlier.type(text);
  const lines = linesOf([task(2)]);
  lines.takeOver(earlier);
  expect(lines.entry()).toBe('thr');
  lines.type('three\n');
  // Removal goes by id, so this also proves that the new line got an id of its own: a shared one
  // would take a second row along.
  lines.remove(lines.rows()[0]!);
  expect(names(lines)).toEqual(['two', 'one', 'Task 2']);
});

it('knows again in a later form what an earlier one has sent: nothing is saved twice', () => {
  const earlier = linesOf([task(1)]);
  earlier.type('one\n');
  const sent = earlier.sent();
  earlier.type('two\n');
  const lines = linesOf([task(1)]);
  lines.takeOver(earlier);
  // Rows already sent are recognised by object identity, which works because takeOver carries over
  // the same objects. 'one' returns as saved task 2, and 'two' alone is left to create.
  lines.goOn([task(2, true, 'one'), task(1)], sent);
  expect([names(lines), lines.commands()]).toEqual([['two', 'one', 'Task 1'], [expect.anything()]]);
});
