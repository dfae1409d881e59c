import { isAccessRefused } from './failure-words';
import { endWith } from './failures';
import type { FieldList } from './types';

/** They tell of other records. The server refuses a whole read for one whose records its user may not see. */
const OF_OTHERS = /_count$|_widget$|^total_|^has_/;

/** Reads without the fields that the signed-in user may not see. Which those are is found out where a read is refused. */
export class ReadableFields {
  /** By model. */
  private readonly refused = new Map<string, readonly string[]>();
  private session?: AbortSignal;

  async read<T>(
    session: AbortSignal,
    model: string,
    names: FieldList,
    ask: (fields: FieldList) => Promise<T>,
  ): Promise<T> {
    if (this.session !== session) this.refused.clear();
    this.session = session;
    const known = () => this.refused.get(model) ?? [];
    const open = names.filter((name) => !known().includes(name));
    // No names would ask for every field.
    const fields = open.length ? open : names;
    try {
      return await ask(fields);
    } catch (failure) {
      const doubtful = fields.filter((name) => OF_OTHERS.test(name));
      const others = fields.filter((name) => !doubtful.includes(name));
      if (!isAccessRefused(failure) || !doubtful.length || !others.length || session.aborted) throw failure;
      // Where the records themselves are closed, this is refused as well, and nothing more is asked.
      await ask(others);
      const answers = await Promise.all(doubtful.map((name) => isRefused(ask([name]))));
      endWith(session);
      const refused = doubtful.filter((_, at) => answers[at]);
      if (!refused.length) throw failure;
      this.refused.set(model, [...known(), ...refused]);
      return ask(fields.filter((name) => !refused.includes(name)));
    }
  }
}

/** A question that the line has failed says nothing of a right. */
const isRefused = (asking: Promise<unknown>): Promise<boolean> =>
  asking.then(
    () => false,
    (failure) => {
      if (isAccessRefused(failure)) return true;
      throw failure;
    },
  );
