/**
 * Tells of overlapping requests which one is the newest: only its answer counts.
 *
 *     const isNewest = this.reads.start();
 *     const answer = await ...;
 *     if (!isNewest()) return;
 */
export class Newest {
  private count = 0;

  /** Call it when asking. */
  start(): () => boolean {
    const own = ++this.count;
    return () => own === this.count;
  }
}
