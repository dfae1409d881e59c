import type { BrowserContext, Page, Request } from 'playwright-core';
import { startServer } from '../../server/app.ts';
import { useBrowser } from './browser.ts';
import { setClockOf, setOwnClock } from './clock.ts';
import { spareLittleTime } from './motion.ts';
import { PATIENCE_MS, rest, stepAtRest } from './rest.ts';

const IS_FLOW = process.argv[1]?.endsWith('.flow.ts');
/** Flows take no pictures, and a quarter of the pixels is drawn sooner; other scripts get a phone's. */
const SCALE = IS_FLOW ? 1 : 2;
/** A look may scroll on and wait for a page: on a busy machine a long list takes more of them than fit the patience. */
const FEWEST_LOOKS = 200;

if (IS_FLOW) setOwnClock();

/** The app in a phone's browser, on a server of its own. */
export interface App {
  url: string;
  page: Page;
  context: BrowserContext;
  /** Tells the stand-in server to fail, to wait or to grow: see server/http/switch.ts. */
  server(path: string, order: object): Promise<void>;
  /** The requests that the server got since it was last asked to forget them. */
  requests(): Promise<SeenRequest[]>;
  forgetRequests(): Promise<void>;
  signIn(user: string): Promise<void>;
  /** Goes to an address inside the running app, as a link there would. */
  open(address: string, state?: object): Promise<void>;
  /** Does what the phone would do to the app: see core/phone/phone-trial.ts. */
  phone(act: string, ...given: unknown[]): Promise<void>;
}

export interface SeenRequest {
  method: string;
  path: string;
  headers: Record<string, string>;
  body: string;
  /** Parameters of a call, fields of a form. */
  params: Record<string, unknown>;
}

/** A test, or whatever else closes the app at its end. */
interface Owner {
  after(close: () => Promise<void>): void;
}

export interface Options {
  width?: number;
  height?: number;
  timezone?: string;
  /** How long a poll is held when nothing happens; 2 when missing. */
  pollSeconds?: number;
  /** Makes the app believe that it runs on a phone. */
  platform?: 'android' | 'ios';
  /** The moment from which the phone's clock runs on; that of all flows when missing. */
  time?: string;
  /** The folder of another build. */
  www?: string;
  /** Lets a flow's app fetch all screens in the background; else each comes when it is opened. */
  fetchesAhead?: boolean;
}

/** Opens a fresh installation of the app; everything is closed when the test ends. */
export async function openApp(test: Owner, options: Options = {}): Promise<App> {
  const browser = useBrowser();
  test.after(browser.release);
  const server = await startServer({
    port: 0,
    www: options.www ?? process.env.WWW ?? 'www',
    testing: true,
    pollSeconds: options.pollSeconds ?? 2,
  });
  test.after(async () => void (await server.close()));
  const { width = 390, height = 844, timezone = IS_FLOW ? 'UTC' : undefined } = options;
  const context = await browser.newContext({
    viewport: { width, height },
    deviceScaleFactor: SCALE,
    isMobile: true,
    hasTouch: true,
    timezoneId: timezone,
  });
  await prepare(context, options);
  if (options.platform) {
    await context.addInitScript(
      (platform) => Object.assign(globalThis, { velquinPhone: { platform } }),
      options.platform,
    );
  }
  const page = await context.newPage();
  const send = async (path: string, init: RequestInit) => {
    await rest(page);
    return (await fetch(server.url + path, init)).text();
  };
  return {
    url: server.url,
    page,
    context,
    server: async (path, order) => void (await send(`/test/${path}`, { method: 'POST', body: JSON.stringify(order) })),
    requests: async () =>
      (JSON.parse(await send('/test/log', {})) as SeenRequest[]).map((seen) => ({
        ...seen,
        params: (seen.params['params'] ?? seen.params) as Record<string, unknown>,
      })),
    forgetRequests: async () => void (await send('/test/log', { method: 'DELETE' })),
    signIn: async (user) => {
      await page.goto(server.url);
      await page.locator('input[name=user]').fill(user);
      await page.locator('input[name=password]').fill(user);
      await page.locator('.submit').tap();
      await page.locator('app-tabs').waitFor();
    },
    open: async (address, state = {}) => {
      await rest(page);
      await page.evaluate(
        ({ address, state }) => {
          history.pushState(state, '', address);
          dispatchEvent(new PopStateEvent('popstate', { state }));
        },
        { address, state },
      );
    },
    phone: async (act, ...given) => {
      await rest(page);
      await page.evaluate(
        ([name, args]) => {
          const { velquinPhone } = globalThis as never as { velquinPhone: Record<string, (...a: unknown[]) => void> };
          velquinPhone[name]!(...args);
        },
        [act, given] as const,
      );
    },
  };
}

/** A flow's phone has the flows' date, and is used only while the app rests; the bench measures what moves. */
export async function prepare(phone: BrowserContext, { time, fetchesAhead }: Options = {}): Promise<void> {
  phone.setDefaultTimeout(PATIENCE_MS);
  if (!IS_FLOW) return;
  await setClockOf(phone, time);
  if (!fetchesAhead) await phone.addInitScript(spareLittleTime);
  await stepAtRest(phone);
}

/** Waits until something is so that no page shows. */
export async function until(isSo: () => Promise<boolean>): Promise<void> {
  const end = Date.now() + PATIENCE_MS;
  for (let looks = 1; !(await isSo()); looks++) {
    if (Date.now() > end && looks >= FEWEST_LOOKS) throw new Error(`Never came true: ${isSo}`);
    await new Promise((over) => setTimeout(over, 50));
  }
}

/** Waits until the app has dealt with the answer to a request, so that a test can tell what it left alone. */
export async function answered(request: Request): Promise<void> {
  const response = await request.response();
  await response?.finished();
  await request.frame().evaluate(() => new Promise(requestAnimationFrame));
  await rest(request.frame().page());
}
