import { signal } from '@angular/core';
import type { OpeningState } from '@core/navigation/showing';
import { storageKeyObjectTaskNoteId, storageKeyObjectTaskNotePending } from '@core/settings/keys';
import type { LocalConfigProvider } from '@core/settings/local-config.provider';

/** Narrows the task list to one review. The device keeps it until the user ends it. */
export class ReviewFilter {
  readonly task_note_id = signal<number | false>(false);
  /** The review's own tasks, when what is pending beside them is asked for. */
  readonly task_pending = signal<readonly number[] | null>(null);

  constructor(private readonly store: Pick<LocalConfigProvider, 'getObject' | 'setObject' | 'removeObject'>) {}

  /** Takes the review that an opener handed over, else the one that is kept. */
  take({ task_note_id, task_pending = null }: OpeningState = {}): void {
    if (isId(task_note_id)) {
      this.store.setObject(storageKeyObjectTaskNotePending, task_pending);
      this.store.setObject(storageKeyObjectTaskNoteId, task_note_id);
    }
    const id = this.store.getObject(storageKeyObjectTaskNoteId);
    const pending = this.store.getObject(storageKeyObjectTaskNotePending);
    this.task_note_id.set(isId(id) && id);
    this.task_pending.set(isId(id) && Array.isArray(pending) ? pending : null);
  }

  end(): void {
    this.store.removeObject(storageKeyObjectTaskNoteId);
    this.store.removeObject(storageKeyObjectTaskNotePending);
    this.take();
  }
}

const isId = (value: unknown): value is number => typeof value === 'number' && value > 0;
