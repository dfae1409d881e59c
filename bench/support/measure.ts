import type { JSHandle, Request, Route } from 'playwright-core';
import type { App, SeenRequest } from '../../e2e/support/app.ts';

/** A screen shows 60 frames a second. */
export const FRAME_MS = 16;

type Act = () => Promise<unknown>;

/** An element that is to be seen: a plain CSS selector, perhaps with a part of its text. */
export type Shown = string | { css: string; text: string };

/**
 * Milliseconds from an act's first tap, key or `open` to the frame that shows something. Both ends are taken inside
 * the page. An act that doesn't touch the page (another person's, the server's) counts from its call.
 */
export async function timeUntil({ page }: App, act: Act, shown: Shown): Promise<number> {
  const watch = await page.evaluateHandle(
    ({ css, text }) => {
      const isShown = () =>
        [...document.querySelectorAll(css)].some((one) => one.textContent.includes(text) && one.checkVisibility());
      if (isShown()) throw new Error(`Shown before the act: ${css} ${text}`);
      const called = performance.now();
      let touched: number | undefined;
      for (const type of ['pointerup', 'touchend', 'keydown', 'input', 'popstate'])
        addEventListener(type, ({ timeStamp }) => (touched ??= timeStamp), { capture: true, once: true });
      const watch: { ms?: number } = {};
      // An observer's first report comes last in a frame, after all that the app draws in it.
      const observer = new ResizeObserver(() => {
        observer.disconnect();
        // A timer set within a frame runs once that frame is drawn.
        if (isShown()) setTimeout(() => (watch.ms = performance.now() - (touched ?? called)));
        else requestAnimationFrame(look);
      });
      const look = () => observer.observe(document.body);
      requestAnimationFrame(look);
      return watch;
    },
    typeof shown === 'string' ? { css: shown, text: '' } : shown,
  );
  await act();
  await page.waitForFunction(({ ms }) => ms, watch, { polling: 100 });
  return watch.evaluate(({ ms }) => ms!);
}

/** The middle one of several takes. */
export async function median(takes: number, take: (index: number) => Promise<number>): Promise<number> {
  const figures: number[] = [];
  for (let index = 0; index < takes; index++) figures.push(await take(index));
  return figures.sort((a, b) => a - b)[Math.floor(takes / 2)];
}

/** In milliseconds. */
export interface Frames {
  /** What the page had to do for a frame, on average: smooth is under `FRAME_MS`. */
  work: number;
  /** The time between two frames that 19 of 20 keep. */
  slow: number;
  /** The longest time between two frames: a stutter. */
  longest: number;
}

/** How smoothly the page draws while something is done: typing, a swipe, a sheet that opens. */
export async function framesDuring(app: App, act: Act): Promise<Frames> {
  const phone = await meter(app);
  const before = await phone.read('TaskDuration');
  const watch = await app.page.evaluateHandle(() => {
    const watch = { times: [performance.now()], isOver: false };
    const note = () => {
      watch.times.push(performance.now());
      if (!watch.isOver) requestAnimationFrame(note);
    };
    requestAnimationFrame(note);
    return watch;
  });
  await act();
  const times = await watch.evaluate(async (watch) => {
    watch.isOver = true;
    await new Promise(requestAnimationFrame);
    return watch.times;
  });
  const work = ((await phone.read('TaskDuration')) - before) * 1000;
  await phone.session.detach();
  const gaps = times.slice(1).map((time, index) => time - times[index]);
  gaps.sort((a, b) => a - b);
  return { work: work / gaps.length, slow: gaps[Math.floor(gaps.length * 0.95)], longest: gaps.at(-1)! };
}

/** The longest that a tap would have waited during an act; 0 where no task took 50 ms. It draws no frames itself. */
export async function longestTaskDuring({ page }: App, act: Act): Promise<number> {
  const watch = await page.evaluateHandle(() => {
    const durations: number[] = [];
    const observer = new PerformanceObserver((tasks) =>
      durations.push(...tasks.getEntries().map((task) => task.duration)),
    );
    observer.observe({ type: 'longtask' });
    return { durations, observer };
  });
  await act();
  return watch.evaluate(({ durations, observer }) => (observer.disconnect(), Math.max(0, ...durations)));
}

/** The frames of a brisk scroll from where `scroller` stands; a negative step goes up. */
export async function framesWhileScrolling(app: App, scroller: string, { frames = 240, step = 33 } = {}) {
  const element = await scrollerOf(app, scroller);
  return framesDuring(app, () =>
    element.evaluate(
      async (element, { frames, step }) => {
        const start = element.scrollTop;
        for (let frame = 0; frame < frames; frame++) {
          await new Promise(requestAnimationFrame);
          element.scrollBy(0, step);
        }
        if (element.scrollTop === start) throw new Error('Nothing scrolled');
      },
      { frames, step },
    ),
  );
}

/** Scrolls a list on until it holds `count` rows, and returns to its top. */
export async function scrollUntil(app: App, scroller: string, row: string, count: number): Promise<void> {
  const element = await scrollerOf(app, scroller);
  const rows = app.page.locator(row);
  for (let held = await rows.count(); held < count; held = await rows.count()) {
    await app.page.waitForFunction(
      ({ element, row, held }) => {
        element.scrollTo(0, element.scrollHeight);
        return document.querySelectorAll(row).length > held;
      },
      { element, row, held },
    );
  }
  await element.evaluate((element) => element.scrollTo(0, 0));
}

/** What the page holds once its garbage is gone: the heap in MB, and its nodes. */
export async function memoryOf(app: App): Promise<{ heap: number; nodes: number }> {
  const { session, read } = await meter(app);
  // What one round frees lets the next free more.
  for (let round = 0; round < 3; round++) await session.send('HeapProfiler.collectGarbage');
  const memory = { heap: (await read('JSHeapUsedSize')) / 1e6, nodes: await read('Nodes') };
  await session.detach();
  return memory;
}

/** A call to the server, but for the poll: no picture, no file of the app. */
export const isCall = ({ method, path }: Pick<SeenRequest, 'method' | 'path'>) =>
  method === 'POST' && !path.endsWith('/poll');

/** The calls that reached the server during an act, which waits for its own end. */
export async function requestsDuring(app: App, act: Act): Promise<SeenRequest[]> {
  await app.forgetRequests();
  await act();
  return (await app.requests()).filter(isCall);
}

/** A page that has asked nothing for so long waits for its answers. */
const WAITING_MS = 600;

/**
 * How many answers in a row it takes until something shows. Calls are held until the page waits for them, and then
 * answered together, so that those made side by side count once.
 */
export async function roundTripsUntil({ page }: App, act: Act, shown: string): Promise<number> {
  const held: Route[] = [];
  const holdCalls = (route: Route, request: Request) =>
    isCall({ method: request.method(), path: request.url() }) ? void held.push(route) : route.fallback();
  const answer = () => Promise.all(held.splice(0).map((route) => route.fallback()));
  await page.route('**', holdCalls);
  await act();
  const content = page.locator(shown).filter({ visible: true }).first();
  let trips = 0;
  for (let patience = 30; ; patience--) {
    const before = held.length;
    await page.waitForTimeout(WAITING_MS);
    if (await content.count()) break;
    if (!patience) throw new Error(`Never shown: ${shown}`);
    if (!before || held.length > before) continue;
    trips++;
    await answer();
  }
  await answer();
  await page.unroute('**', holdCalls);
  return trips;
}

/** Waits for the screens that are fetched in the background. They come one by one; a pause of seconds is their end. */
export async function untilAllIsFetched({ page }: App): Promise<void> {
  const nextScript = () => page.waitForRequest('**/*.js', { timeout: 5000 }).catch(() => undefined);
  while (await nextScript());
}

/** How many of the elements `css` an act changed, added or replaced. */
export async function redrawnDuring({ page }: App, css: string, act: Act): Promise<number> {
  const watch = await page.evaluateHandle((css) => {
    const changed = new Set<Element>();
    const observer = new MutationObserver((changes) => {
      for (const node of changes.flatMap(({ target, addedNodes }) => [target, ...addedNodes])) {
        const element = (node instanceof Element ? node : node.parentElement)?.closest(css);
        if (element) changed.add(element);
      }
    });
    observer.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
    return { changed, observer };
  }, css);
  await act();
  return watch.evaluate(({ changed, observer }) => {
    observer.disconnect();
    return changed.size;
  });
}

/** The element that scrolls: an `ion-content` keeps it inside. */
export function scrollerOf({ page }: App, scroller: string): Promise<JSHandle<Element>> {
  return page
    .locator(scroller)
    .evaluateHandle((element: Element & { getScrollElement?(): Promise<Element> }) =>
      Promise.resolve(element.getScrollElement?.() ?? element),
    );
}

/** The browser's own counters. Times are the page's own, however busy the machine is besides. */
async function meter({ context, page }: App) {
  const session = await context.newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const read = async (name: string) =>
    (await session.send('Performance.getMetrics')).metrics.find((metric) => metric.name === name)!.value;
  return { session, read };
}
