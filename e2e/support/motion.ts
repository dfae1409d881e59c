/** What a watched page offers. */
export interface Watched {
  /** What is under way there once these scripts have run, beyond so many requests that get no answer. */
  underWay?(known: { scripts: string[]; held: number }): Promise<string[]>;
  /** Lets so much time pass for the timers. */
  windOn?(ms: number): void;
}

/** Runs in the page before the app, and keeps count of all that the app has begun and will end by itself. */
export function watchMotion(): void {
  /** Longer ones are time limits and retries; a pause in typing and an overlay's lingering are shorter. */
  const SHORT_TIMER_MS = 1000;
  const OVERLAYS = ['Alert', 'Loading', 'Modal', 'Popover'];
  const SHOWN = '.ion-page:not(.ion-page-hidden)';
  const { fetch, setTimeout, clearTimeout, requestAnimationFrame, cancelAnimationFrame } = window;
  const { requestIdleCallback } = window;
  const { animate } = Element.prototype;
  const timers = new Map<number, { ms: number; due: number; fire(): void }>();
  const frames = new Set<number>();
  const animations = new Set<Animation>();
  const presented = new WeakSet<EventTarget>();
  let requests = 0;
  let idleTasks = 0;

  Object.assign(window, {
    fetch(address: RequestInfo | URL, init?: RequestInit) {
      const answer = fetch(address, init);
      if (String(address).includes('/longpolling/')) return answer;
      requests++;
      const end = () => requests--;
      answer.then((response) => response.clone().blob()).then(end, end);
      return answer;
    },
    setTimeout(run: (...given: unknown[]) => void, ms = 0, ...given: unknown[]) {
      const fire = () => (window.clearTimeout(id), run(...given));
      const id: number = setTimeout(fire, ms);
      timers.set(id, { ms, due: performance.now() + ms, fire });
      return id;
    },
    clearTimeout: (id: number) => (timers.delete(id), clearTimeout(id)),
    requestAnimationFrame(run: FrameRequestCallback) {
      const id = requestAnimationFrame((time) => (frames.delete(id), run(time)));
      frames.add(id);
      return id;
    },
    cancelAnimationFrame: (id: number) => (frames.delete(id), cancelAnimationFrame(id)),
    requestIdleCallback(run: IdleRequestCallback, options?: IdleRequestOptions) {
      // One without a time limit may never come.
      if (!options?.timeout) return requestIdleCallback(run);
      idleTasks++;
      return requestIdleCallback((spare) => (idleTasks--, run(spare)), options);
    },
  });
  // The document doesn't list those inside the kit's parts.
  Element.prototype.animate = function (...given) {
    const animation = animate.apply(this, given);
    animations.add(animation);
    return animation;
  };
  for (const name of OVERLAYS) {
    addEventListener(`ion${name}DidPresent`, ({ target }) => presented.add(target!));
    addEventListener(`ion${name}WillDismiss`, ({ target }) => presented.delete(target!));
  }

  const all = (selector: string) => [...document.querySelectorAll(selector)];
  const willEnd = ({ playState, effect }: Animation) =>
    playState === 'running' && effect?.getComputedTiming().endTime !== Infinity;
  const look = (held: number) =>
    Object.entries({
      'a request': requests > held,
      'a timer': [...timers.values()].some(({ ms }) => ms <= SHORT_TIMER_MS),
      'a frame': frames.size,
      'an idle task': idleTasks,
      'an animation': [...animations].some(willEnd),
      'an overlay': all(OVERLAYS.map((name) => `ion-${name}`).join()).some((overlay) => !presented.has(overlay)),
      'a screen': all(`.ion-page-invisible, ion-router-outlet > ${SHOWN} ~ ${SHOWN}`).length,
      'the first screen': all('app-root').length && !all('ion-router-outlet > .ion-page, ion-alert').length,
    }).flatMap(([what, isUnderWay]) => (isUnderWay ? what : []));

  (window as Watched).underWay = async ({ scripts, held }) => {
    for (const script of scripts) await import(script).catch(() => undefined);
    const found = look(held);
    if (found.length) return found;
    // What has scrolled into sight hears of it with the next picture.
    await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
    // The import of code that has come before goes on in tasks that nothing counts; this one runs after them.
    await scheduler.postTask(() => undefined, { priority: 'background' });
    return look(held);
  };
  (window as Watched).windOn = (ms) => {
    for (const [id, timer] of [...timers]) {
      timer.due -= ms;
      if (timer.due <= performance.now() && timers.has(id)) timer.fire();
    }
  };
}

/** Runs in the page: it never has the spare time of a still one, for which the fetching of all screens waits. */
export function spareLittleTime(): void {
  IdleDeadline.prototype.timeRemaining = () => 10;
}
