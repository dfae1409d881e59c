import type { RecordRow } from '@core/server/types';
import { isSavedId } from '@data/erp/relation-commands';

/** The state of a nested editor at a save, by which that save is known again where its answer was lost. */
export interface SentLines {
  changed: readonly RecordRow[];
  deleted: readonly number[];
  /** Of the lines that the record had before. */
  savedIds: readonly number[];
}

/** The ids that new lines got from the server, by their temporary ones. */
export type SavedIds = ReadonlyMap<number, number>;

export const addedLines = ({ changed }: SentLines): readonly RecordRow[] => changed.filter(({ id }) => !isSavedId(id));

export const isSameState = (sent: SentLines, now: SentLines): boolean =>
  (['changed', 'deleted'] as const).every(
    (part) => sent[part].length === now[part].length && now[part].every((item, index) => item === sent[part][index]),
  );

/**
 * Looks for what was sent among the lines that the record has now: the deleted ones are gone, and each new one is there.
 * Nothing where that isn't so.
 */
export async function findLines<L extends RecordRow>(
  sent: SentLines,
  ids: readonly number[],
  read: (ids: number[]) => L[] | null | Promise<L[] | null>,
  isSame: (line: RecordRow, other: L) => boolean,
): Promise<SavedIds | undefined> {
  if (sent.deleted.some((id) => ids.includes(id))) return undefined;
  const added = addedLines(sent);
  const others = added.length ? [...((await read(ids.filter((id) => !sent.savedIds.includes(id)))) ?? [])] : [];
  const found = new Map<number, number>();
  for (const line of added) {
    const index = others.findIndex((other) => isSame(line, other));
    if (index < 0) return undefined;
    found.set(line.id, others.splice(index, 1)[0]!.id);
  }
  return found;
}
