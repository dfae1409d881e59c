import { goOnAfter } from '@core/server/failures';
import type { RecordRow } from '@core/server/types';
import type { Action } from '@ui/basics/actions/action-runner';
import type { RecordList } from './record-list';

/** Turns a row's heart at once, without waiting for a slow line, and back where the server doesn't take it. */
export const flipping = <T extends RecordRow>(
  list: Pick<RecordList<T>, 'patch' | 'reload'>,
  heart: keyof T,
  store: (id: number, isOn: boolean) => Promise<unknown>,
): Action<T> => ({
  quiet: true,
  apart: 'heart',
  run: async (row) => {
    const show = (isOn: boolean) => list.patch(row, { [heart]: isOn } as Partial<T>);
    const wasOn = !!row[heart];
    show(!wasOn);
    try {
      await store(row.id, !wasOn);
    } catch (failure) {
      show(wasOn);
      goOnAfter(failure);
      // Where only the answer was lost, the next tap would turn it back on the server.
      void list.reload();
      throw failure;
    }
  },
});
