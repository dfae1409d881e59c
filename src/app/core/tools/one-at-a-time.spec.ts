/*
 * Checks that an action is skipped while another runs, and that a rejection frees the lock.
 */
import { expect, it, vi } from 'vitest';
import { OneAtATime } from './one-at-a-time';

it('ignores a second tap, and is free again after a failure', async () => {
  const saving = new OneAtATime();
  const second = vi.fn(async () => 7);
  const first = saving.run(() => Promise.reject('refused'));
  // The flag is set before `run` first waits, so this call already finds it.
  void saving.run(second);
  expect([saving.busy(), second.mock.calls.length]).toEqual([true, 0]);
  await expect(first).rejects.toBe('refused');
  expect(await saving.run(second)).toBe(7);
});
