import { once } from 'node:events';
import { setTimeout as pause } from 'node:timers/promises';
import type { BrowserContext, Locator, Page, Request } from 'playwright-core';
import { type Watched, watchMotion } from './motion.ts';

/** Enough for a busy machine; only a failure takes so long. */
export const PATIENCE_MS = 30_000;
/** What a resting app hasn't shown by then won't come: the step looks in the wrong place. */
const AT_REST_MS = 2000;

/** The steps that wait for the app's rest. Keys don't: they follow the step that gave them their field at once. */
const ON_ONE = [
  ...['tap', 'dblclick', 'fill', 'uncheck', 'focus', 'dispatchEvent', 'evaluate', 'scrollIntoViewIfNeeded'],
  ...['innerText', 'textContent', 'inputValue', 'getAttribute', 'boundingBox', 'isChecked', 'isDisabled', 'isEnabled'],
];
const ON_ANY = ['waitFor', 'count', 'all', 'allInnerTexts', 'allTextContents', 'evaluateAll', 'isVisible'];
const ON_PAGE = ['goto', 'reload', 'goBack', 'goForward'];

/** The code that each watched page has asked for since it last rested, and whether it has come. */
const scripts = new WeakMap<Page, Map<Request, boolean>>();
/** Requests that a test keeps from the server: the app rests while it waits for them. */
export const held = new Set<Request>();

/**
 * Makes every step on a phone's pages wait until the app rests, so that a flow meets the same states on any machine.
 * Else it would tap what is about to move, find two screens while one takes the other's place, or read too early.
 */
export async function stepAtRest(phone: BrowserContext): Promise<void> {
  await phone.addInitScript(watchMotion);
  phone.on('page', (page) => {
    const asked = new Map<Request, boolean>();
    scripts.set(page, asked);
    page.on('request', (request) => request.resourceType() === 'script' && asked.set(request, false));
    page.on('requestfinished', (request) => asked.has(request) && asked.set(request, true));
    page.on('requestfailed', (request) => asked.delete(request));
    page.on('domcontentloaded', () => asked.clear());
    guardSteps(page);
  });
}

/** Waits until nothing is under way that the app will end by itself: see `watchMotion`. */
export async function rest(page: Page): Promise<void> {
  const patience = AbortSignal.timeout(PATIENCE_MS);
  const isOver = once(patience, 'abort');
  let found = ['a page that does not answer'];
  while (scripts.has(page) && !page.isClosed()) {
    found = await Promise.race([underWay(page), isOver.then(() => found)]);
    if (!found.length) return;
    if (patience.aborted) throw new Error(`The app never came to rest: ${found.join(', ')}`);
    await pause(30);
  }
}

async function underWay(page: Page): Promise<string[]> {
  const asked = scripts.get(page)!;
  if ([...asked.values()].includes(false)) return ['a script'];
  const come = [...asked.keys()];
  const known = {
    scripts: come.map((request) => request.url()),
    held: [...held].filter((request) => request.frame().page() === page && !request.failure()).length,
  };
  const found = await page
    .evaluate((known) => (window as Watched).underWay?.(known) ?? [], known)
    .catch(() => ['a new page']);
  for (const request of come) asked.delete(request);
  return asked.size ? ['a script'] : found;
}

let isGuarded = false;

/** The driver has no hook for this, so its classes are changed, once. */
function guardSteps(page: Page): void {
  if (isGuarded) return;
  isGuarded = true;
  const locator = page.locator('html');
  const { evaluate, waitFor } = locator;
  precede(page, ON_PAGE, rest);
  precede(locator, ON_ANY, (target) => rest(target.page()));
  // Comes after the rest that is put before these steps below.
  precede(locator, ['tap', 'dblclick'], async (target) => {
    const words = await evaluate.call(target.first(), dialogOver);
    if (words) throw new Error(`${target} lies under a dialog: "${words}"`);
  });
  precede(locator, ON_ONE, async (target) => {
    const end = Date.now() + PATIENCE_MS;
    const find = () => waitFor.call(target.first(), { state: 'attached', timeout: AT_REST_MS });
    for (let isThere = false; !isThere;) {
      await rest(target.page());
      isThere = await find().then(
        () => true,
        async (failure) => {
          if (Date.now() > end || !(await underWay(target.page())).length) throw failure;
          return false;
        },
      );
    }
    await rest(target.page());
  });
}

/** Runs in the page: what the dialog says that keeps a tap from this element. */
function dialogOver(element: Element): string | undefined {
  const dialog = document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest<HTMLElement>('ion-alert');
  return dialog?.contains(element) ? undefined : dialog?.innerText.replace(/\s+/g, ' ');
}

function precede<T extends Page | Locator>(sample: T, steps: string[], wait: (target: T) => Promise<void>): void {
  const methods = Object.getPrototypeOf(sample) as Record<string, (this: T, ...given: unknown[]) => unknown>;
  for (const name of steps) {
    const step = methods[name];
    methods[name] = async function (...given) {
      await wait(this);
      return await step.apply(this, given);
    };
  }
}
