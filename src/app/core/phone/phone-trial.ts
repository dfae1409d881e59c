/** What a test sets on the page before the app starts, so that the app takes itself for one on that platform. */
export interface PhoneTrial extends Partial<Deliveries> {
  readonly platform: 'android' | 'ios' | 'web';
  /** Everything that would have left the app, in order. */
  left?: Leaving[];
}

/** What a test hands to the app, as the phone would. What comes before the app listens waits for it. */
export interface Deliveries {
  deliverToken(token: string): void;
  deliverNotice(data: Record<string, unknown>): void;
  deliverTap(data: Record<string, unknown>): void;
  openLink(address: string): void;
  pressBack(): void;
}

/** Something that leaves the app; `kind` tells what it is. */
export interface Leaving {
  readonly kind: string;
  readonly [detail: string]: unknown;
}

/** The app's side of a test that plays the phone: notes what leaves, passes on what the test delivers. */
export class RunningTrial {
  readonly platform: PhoneTrial['platform'];
  private readonly left: Leaving[];
  private readonly listeners: Partial<Record<keyof Deliveries, (listener: Listener) => void>> = {};

  constructor(trial: PhoneTrial) {
    this.platform = trial.platform;
    this.left = trial.left ??= [];
    for (const kind of ['deliverToken', 'deliverNotice', 'deliverTap', 'openLink'] as const) {
      const listening = new Promise<Listener>((resolve) => (this.listeners[kind] = resolve));
      trial[kind] = (delivered: unknown) => void listening.then((listener) => listener(delivered as never));
    }
    trial.pressBack = () => document.dispatchEvent(new Event('backbutton'));
  }

  note(leaving: Leaving): void {
    this.left.push(leaving);
  }

  listen<K extends keyof Deliveries>(kind: K, listener: Deliveries[K]): void {
    this.listeners[kind]?.(listener);
  }
}

type Listener = (delivered: never) => void;
