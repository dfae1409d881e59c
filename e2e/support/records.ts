import type { Page, Route } from 'playwright-core';
import { Client } from '../../server/http/client.ts';
import type { Value, Values } from '../../server/orm/values.ts';
import { answered, type App, until } from './app.ts';
import { held, rest } from './rest.ts';
import { overlayIsGone } from './walk.ts';

/** Signs in and goes to an address. */
export async function openAs(app: App, user: string, address: string): Promise<void> {
  await app.signIn(user);
  await overlayIsGone(app.page);
  await app.open(address);
}

/** Waits until a screen has slid in, and the one before it is out of sight. */
export async function arrived(page: Page, screen: string): Promise<void> {
  await page.locator(`${screen}.ion-page:not(.ion-page-hidden, .ion-page-invisible)`).first().waitFor();
  await rest(page);
}

/** Takes options in the sheet that a tap has opened, and confirms. */
export async function pick(page: Page, ...options: string[]): Promise<void> {
  const sheet = page.locator('ion-modal');
  for (const option of options) await sheet.locator('.option').getByText(option, { exact: true }).tap();
  await sheet.getByRole('button', { name: 'Ok' }).tap();
  await sheet.waitFor({ state: 'detached' });
}

/** Chooses in a field of the form that is shown. */
export async function choose(page: Page, field: string, ...options: string[]): Promise<void> {
  await page.locator(`edit-field[name=${field}]:visible button`).first().tap();
  await pick(page, ...options);
}

/** Picks the 15th of the month on which the calendar opens, and gives that day. */
export async function pickDay(page: Page, field: string): Promise<string> {
  await page.locator(`edit-field[name=${field}]:visible button`).tap();
  const day = page.locator(".datetime-ready .calendar-month:nth-child(2) .calendar-day[data-day='15']");
  const [year, month] = await Promise.all([day.getAttribute('data-year'), day.getAttribute('data-month')]);
  await day.dispatchEvent('click');
  await page.locator(".calendar-day-active[data-day='15']").waitFor();
  await page.getByRole('button', { name: 'Aceptar' }).tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  return `${year}-${month!.padStart(2, '0')}-15`;
}

/** Chooses in the toolbar of the list that is shown. */
export async function chooseInToolbar(page: Page, caption: string, option: string): Promise<void> {
  await page.locator('.choice:visible', { hasText: caption }).tap();
  await pick(page, option);
}

/** Agrees to a question, or closes an error: both by the last button. */
export async function agree(page: Page): Promise<void> {
  await page.locator('ion-alert .alert-button').last().tap();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
}

/** The arguments of each call of a method since the requests were forgotten. */
export async function callsOf(app: App, model: string, method: string): Promise<unknown[][]> {
  const calls = (await app.requests()).filter(({ params }) => params['model'] === model && params['method'] === method);
  return calls.map(({ params }) => params['args'] as unknown[]);
}

/** What the server holds, asked past the app. */
export async function stored(app: App, model: string, domain: Value[], fields: string[]): Promise<Values[]> {
  await rest(app.page);
  const demo = await Client.of(app.url, 'demo');
  return (await demo.call(model, 'search_read', [domain, fields])) as Values[];
}

/** A call that is kept from the server for as long as a test likes. */
export interface Held {
  asked(): Promise<void>;
  /** Lets it go on, or ends it in another way, and waits until the app has dealt with that. */
  release(how?: (route: Route) => Promise<unknown>): Promise<void>;
}

/** Holds back the next request whose address and body have all these parts. */
export async function hold(page: Page, ...parts: string[]): Promise<Held> {
  let taken: Route | undefined;
  await rest(page);
  await page.route('**/*', async (route) => {
    const sent = route.request().url() + route.request().postData();
    if (taken || !parts.every((part) => sent.includes(part))) return route.fallback();
    taken = route;
    held.add(route.request());
  });
  const asked = async () => {
    await until(async () => !!taken);
    await rest(page);
  };
  return {
    asked,
    async release(how = (route) => route.continue()) {
      await asked();
      await how(taken!);
      held.delete(taken!.request());
      await answered(taken!.request());
    },
  };
}

/** Releases a held call so that the server does its part, and nobody hears of it. */
export async function loseAnswer(route: Route): Promise<void> {
  await route.fetch();
  await route.abort();
}

/** Changes the result of every call whose address and body have all these parts, before the app gets it. */
export async function amend<T>(page: Page, parts: string[], change: (result: T) => void): Promise<void> {
  await page.route('**/{web/dataset,app}/**', async (route) => {
    const sent = route.request().url() + route.request().postData();
    if (route.request().method() !== 'POST' || !parts.every((part) => sent.includes(part))) return route.fallback();
    const json = (await (await route.fetch()).json()) as { result: T };
    change(json.result);
    await route.fulfill({ json });
  });
}
