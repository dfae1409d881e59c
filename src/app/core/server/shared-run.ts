/** Lets all who ask while a request runs share it; another session starts its own. */
export class SharedRun<T> {
  private running?: { session: AbortSignal; result: Promise<T> };

  /** What runs for a session, if anything does. */
  of(session: AbortSignal): Promise<T> | undefined {
    return this.running?.session === session ? this.running.result : undefined;
  }

  join(session: AbortSignal, run: () => Promise<T>): Promise<T> {
    return this.of(session) ?? this.start(session, run);
  }

  /** Runs anew, whatever runs; who joins later gets this one. */
  start(session: AbortSignal, run: () => Promise<T>): Promise<T> {
    const running = { session, result: run() };
    const over = () => {
      if (this.running === running) this.running = undefined;
    };
    running.result.then(over, over);
    this.running = running;
    return running.result;
  }
}
