import { isAccessRefused } from './failure-words';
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
    const known = this.refused.get(model) ?? [];
    const fields = names.filter((name) => !known.includes(name));
    try {
      return await ask(fields);
    } catch (failure) {
      const doubtful = fields.filter((name) => OF_OTHERS.test(name));
      if (!isAccessRefused(failure) || !doubtful.length || session.aborted) throw failure;
      const isRefused = (name: string) => ask([name]).then(() => false, isAccessRefused);
      const answers = await Promise.all(doubtful.map(isRefused));
      const refused = doubtful.filter((_, at) => answers[at]);
      if (!refused.length || session.aborted) throw failure;
      const answer = await ask(fields.filter((name) => !refused.includes(name)));
      this.refused.set(model, [...known, ...refused]);
      return answer;
    }
  }
}
