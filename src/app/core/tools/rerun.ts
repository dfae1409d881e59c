/** Runs a read once at a time. However often it is asked for meanwhile, one more run follows. */
export class Rerun {
  private running?: Promise<void>;
  private isWanted = false;

  constructor(private readonly read: () => Promise<unknown>) {}

  /** Ends when no further run is wanted. */
  run(): Promise<void> {
    this.isWanted = true;
    return (this.running ??= this.repeat());
  }

  private async repeat(): Promise<void> {
    try {
      while (this.isWanted) {
        this.isWanted = false;
        await this.read();
      }
    } finally {
      this.running = undefined;
    }
  }
}
