const FIRST_WAIT_MS = 2000;
const LONGEST_WAIT_MS = 60_000;

/** Tries again what the line has failed: at growing intervals, and at once when the line comes back. */
export class Retries {
  private wait = FIRST_WAIT_MS;
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly attempt: () => void) {}

  /** Call it after each failure. */
  plan(): void {
    this.cancel();
    this.timer = setTimeout(this.now, this.wait);
    this.wait = Math.min(this.wait * 2, LONGEST_WAIT_MS);
    window.addEventListener('online', this.now);
  }

  readonly now = (): void => {
    this.cancel();
    this.attempt();
  };

  cancel(): void {
    clearTimeout(this.timer);
    window.removeEventListener('online', this.now);
  }
}
