/** A record that is completed with its related ones. */
interface Completed {
  ids?: object;
}

/** Reads one kind of related records. */
type Reads<R extends Completed> = {
  [Key in keyof NonNullable<R['ids']>]-?: () => Promise<NonNullable<R['ids']>[Key]>;
};

/**
 * Puts what the reads give under the record's `ids`, in a new bundle, and hands the same record back. Its order is that
 * of the reads, not of their answers: two reads of an unchanged record are compared as a whole.
 * Rejects when a read fails: the record isn't gone then.
 */
export async function withRelated<R extends Completed>(record: R, reads: Reads<R>): Promise<R> {
  const names = Object.keys(reads) as (keyof Reads<R>)[];
  const related = await Promise.all(names.map(async (name) => [name, await reads[name]()]));
  record.ids = Object.fromEntries(related) as R['ids'];
  return record;
}
