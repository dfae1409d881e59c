/** Something that happened for a user; the app only reads the id. */
interface Notice {
  id: number;
  uid: number;
  message: string;
  time: number;
}

/** A first poll, which knows no id yet, is told what happened just before it. */
const JUST_NOW = 10_000;

/** Holds long polls until there is news for their user. */
export class Bus {
  // Ids go on rising when the server starts anew, or clients that outlived it would wait for ever.
  private last = Math.floor(Date.now() / 1000);
  private notices: Notice[] = [];
  private readonly waiting = new Set<() => void>();

  notify(uids: number[], message: string): void {
    const time = Date.now();
    this.notices = this.notices.filter((notice) => notice.time > time - 60 * JUST_NOW);
    for (const uid of uids) this.notices.push({ id: ++this.last, uid, message, time });
    for (const wake of this.waiting) wake();
  }

  /** The news after the given id: at once if there are any, else when some come, else none when the time is up. */
  async poll(
    uid: number,
    after: number,
    seconds: number,
    gone: AbortSignal,
  ): Promise<{ id: number; message: string }[]> {
    const start = Date.now();
    const news = (): Notice[] =>
      this.notices.filter(
        (notice) => notice.uid === uid && (after ? notice.id > after : notice.time > start - JUST_NOW),
      );
    const end = AbortSignal.any([gone, AbortSignal.timeout(seconds * 1000)]);
    while (!news().length && !end.aborted) await this.change(end);
    return news().map(({ id, message }) => ({ id, message }));
  }

  private change(end: AbortSignal): Promise<void> {
    return new Promise((resolve) => {
      const wake = (): void => {
        this.waiting.delete(wake);
        end.removeEventListener('abort', wake);
        resolve();
      };
      this.waiting.add(wake);
      end.addEventListener('abort', wake);
    });
  }
}
