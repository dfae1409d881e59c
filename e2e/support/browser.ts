import { type Browser, type BrowserContext, type BrowserContextOptions, chromium } from 'playwright-core';

/** Long enough for the next test of a file to ask for the browser. */
const LINGER_MS = 250;

/** Every window would start pages of the browser's own for its address bar, which cost nearly as much as the app. */
const WINDOW_PARTS = [
  'InitialWebUI',
  'SpareRendererForSitePerProcess',
  'WebUIOmniboxAimPopup',
  'WebUIOmniboxFullPopup',
  'WebUIOmniboxPopup',
];
/** A list of features replaces the driver's own, so those that matter to it are named again. */
const OFF_FOR_THE_DRIVER = [
  'AimEnabled',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsUpgrades',
  'LensOverlay',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
  'ThirdPartyStoragePartitioning',
];
const FLAGS = [
  '--disable-gpu',
  '--disable-software-rasterizer',
  '--in-process-gpu',
  `--disable-features=${[...WINDOW_PARTS, ...OFF_FOR_THE_DRIVER].join(',')}`,
];

let running: Promise<Browser> | undefined;
let users = 0;
let ending: NodeJS.Timeout | undefined;

/** The one browser of this process, for as long as somebody uses it; each context has a storage of its own. */
export function useBrowser() {
  clearTimeout(ending);
  users++;
  const browser = (running ??= launch());
  const contexts: BrowserContext[] = [];
  return {
    async newContext(options: BrowserContextOptions): Promise<BrowserContext> {
      const context = await (await browser).newContext(options);
      contexts.push(context);
      return context;
    },
    async release(): Promise<void> {
      await Promise.allSettled(contexts.map((context) => context.close()));
      if (--users === 0) ending = setTimeout(close, LINGER_MS);
    },
  };
}

function launch(): Promise<Browser> {
  return chromium.launch({ executablePath: process.env.CHROMIUM || '/usr/bin/chromium', args: FLAGS });
}

function close(): void {
  // A launch that failed has failed its test already.
  running?.then((browser) => browser.close()).catch(() => undefined);
  running = undefined;
}
