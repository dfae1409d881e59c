/** A record that is completed with its related ones. */
interface Completed {
  ids?: object;
}

/** Reads one kind of related records. */
type Reads<R extends Completed> = {
  [Key in keyof NonNullable<R['ids']>]-?: () => Promise<NonNullable<R['ids']>[Key]>;
};

/**
 * Puts what the reads give under the record's `ids`, in a new bundle, and hands the same record back.
 * Never rejects: null when there is no record or a read fails.
 */
export async function withRelated<R extends Completed>(record: R, reads: Reads<R>): Promise<R | null> {
  const ids: Partial<Record<keyof Reads<R>, unknown>> = {};
  record.ids = ids;
  const names = Object.keys(reads) as (keyof Reads<R>)[];
  try {
    await Promise.all(names.map(async (name) => (ids[name] = await reads[name]())));
    return record;
  } catch (error) {
    console.error(error);
    return null;
  }
}
