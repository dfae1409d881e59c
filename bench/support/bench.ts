import { type App, openApp, type Options } from '../../e2e/support/app.ts';
import type { Row } from './table.ts';

/** Makes a desk's processor about as slow as a mid-range phone's. */
export const SLOWDOWN = 4;

/** What an area's file is handed: it opens apps and takes down figures. */
export class Bench {
  readonly rows: Row[] = [];
  private readonly area: string;
  private readonly closings: (() => Promise<void>)[] = [];

  constructor(area: string) {
    this.area = area;
  }

  /** A fresh installation on a server of its own, with the processor slowed. */
  async open(options?: Options): Promise<App> {
    const app = await openApp({ after: (close) => this.closings.push(close) }, options);
    const phone = await app.context.newCDPSession(app.page);
    await phone.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
    return app;
  }

  /** `aim` is the most that the figure should be. */
  row(what: string, figure: number, unit: string, aim?: number): void {
    this.rows.push({ area: this.area, what, figure, unit, aim });
  }

  /** Closes the apps opened so far, as the area's end does: a slowed one keeps a core busy. */
  async close(): Promise<void> {
    for (const close of this.closings.splice(0)) await close();
  }
}
