/** The answers that a form waits for, one for each key. One that is given up holds nobody back any more. */
export class Awaited {
  private readonly waits = new Map<unknown, { over: Promise<void>; end(): void }>();

  get isEmpty(): boolean {
    return !this.waits.size;
  }

  /** Takes the place of the key's last answer. `take` or `fail` gets it unless it was given up. */
  add<A>(key: unknown, answer: Promise<A>, take?: (answer: A) => void, fail?: (failure: unknown) => void): void {
    this.giveUp(key);
    let end!: () => void;
    const wait = { over: new Promise<void>((resolve) => (end = resolve)), end: () => end() };
    const isDue = () => this.waits.get(key) === wait;
    const finish = () => isDue() && this.giveUp(key);
    this.waits.set(key, wait);
    answer
      .then(
        (value) => isDue() && take?.(value),
        (failure) => isDue() && fail?.(failure),
      )
      .then(finish, finish);
  }

  giveUp(key: unknown): void {
    this.waits.get(key)?.end();
    this.waits.delete(key);
  }

  clear(): void {
    for (const key of this.waits.keys()) this.giveUp(key);
  }

  /** Until those that are awaited now have come, failed or were given up. */
  async over(): Promise<void> {
    await Promise.all([...this.waits.values()].map(({ over }) => over));
  }
}
