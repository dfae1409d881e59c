import type { Locator, Page } from 'playwright-core';
import type { App } from './app.ts';
import { rest } from './rest.ts';

/** These very words, where they can be seen. */
export const text = (page: Page, words: string) => page.getByText(words, { exact: true }).filter({ visible: true });

export const back = (page: Page) => page.locator('app-back-btn button:visible').last().tap();

/** Two taps before the app can draw anything between them. */
export const tapTwice = (target: Locator) =>
  target.evaluate((element: HTMLElement) => [element.click(), element.click()]);

export const overlayIsGone = (page: Page) => page.locator('ion-loading').first().waitFor({ state: 'detached' });

/** A tap beside it closes the loading overlay. */
export async function uncover(page: Page): Promise<void> {
  await page.locator('ion-loading:not(.ending) ion-backdrop').tap({ position: { x: 20, y: 100 } });
  await overlayIsGone(page);
}

/** The parameters of each request to a path since the requests were forgotten. */
export const sent = async (app: App, path: string) =>
  (await app.requests()).filter((request) => request.path.replace(/\/$/, '') === path).map(({ params }) => params);

/** Gives, when asked, what was said at the foot of the screen since. It goes by itself, so a step may come too late. */
export async function listen(page: Page): Promise<() => Promise<string[]>> {
  const notes = await page.evaluateHandle(() => {
    const said: string[] = [];
    document.addEventListener('ionToastWillPresent', ({ target }) => {
      said.push((target as HTMLElement & { message: string }).message);
    });
    return said;
  });
  return () => notes.jsonValue();
}

/** The user looks at the app again, after another one or another tab. */
export async function lookAgain(page: Page): Promise<void> {
  await rest(page);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await rest(page);
}
