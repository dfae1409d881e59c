import assert from 'node:assert/strict';
import { execFile } from 'node:child_process';
import { test } from 'node:test';
import { promisify } from 'node:util';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import type { Value } from '../server/orm/values.ts';
import { openApp } from './support/app.ts';
import { rest } from './support/rest.ts';
import { screenAddresses } from './support/route-tables.ts';
import { openingOf, openScreen } from './support/screens.ts';

const FOLDER = '.angular/development';
/** A long list goes on and on. */
const MOST_PAGES = 3;
/** The framework says once what it is. The browser tells of each answer by which the server refuses something. */
const IS_FINE = /^Angular is running in development mode\.$|status of 500/;

/** The build of `npm start` checks itself while it runs, and tells on its console what the other one passes over. */
test('on every screen the development build is silent, whoever walks it, and lists name only what their model has', async (t) => {
  const build = ['build', '--configuration', 'development', '--source-map', 'false', '--output-path', FOLDER];
  await promisify(execFile)(process.execPath, ['node_modules/@angular/cli/bin/ng.js', ...build]);
  const addresses = await screenAddresses();
  const { outside = [], inside = [] } = Object.groupBy(addresses, (address) =>
    address.startsWith('/app/') ? 'inside' : 'outside',
  );
  const lists = new Set<string>();

  const walk = async (user: string) => {
    const app = await openApp(t, { www: `${FOLDER}/browser` });
    const { page } = app;
    const demo = await Client.of(app.url, 'demo');
    const faults: Record<string, string> = {};
    let place = 'the start';
    const hear = (words: string) => IS_FINE.test(words) || (faults[words] ??= place);
    const look = async () => {
      await scrollOn(page);
      for (const list of await page.evaluate(listsShown)) {
        if (lists.has(JSON.stringify(list))) continue;
        lists.add(JSON.stringify(list));
        await askFor(list, demo).catch(({ message }: Error) => hear(message));
      }
    };
    const visit = async (address: string) => {
      place = address;
      await openScreen(page, await openingOf(demo, address));
      await look();
      const tabs = page.getByRole('tab').filter({ visible: true });
      for (let tab = 1; tab < (await tabs.count()); tab++) {
        await tabs.nth(tab).dispatchEvent('click');
        await look();
      }
    };
    page.on('pageerror', ({ message }) => hear(message));
    page.on('console', (message) => hear(message.text()));
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.goto(app.url);
    try {
      for (const address of outside) await visit(address);
      await app.signIn(user);
      for (const address of inside) await visit(address);
    } catch (cause) {
      throw new Error(`${user} is stuck at ${place}`, { cause });
    }
    return faults;
  };
  assert.deepEqual(await Promise.all(['demo', 'ana', 'luis'].map(walk)), [{}, {}, {}]);
  assert.ok(lists.size > 20);
});

/** What comes into sight only then may be what fails. */
async function scrollOn(page: Page): Promise<void> {
  type Scrolling = HTMLElement & { getScrollElement(): Promise<HTMLElement> };
  for (let seen = 0; seen < MOST_PAGES; seen++) {
    await rest(page);
    const isAtEnd = await page.evaluate(async () => {
      const contents = [...document.querySelectorAll<Scrolling>('ion-content')];
      const scroller = await contents.findLast((content) => content.checkVisibility())?.getScrollElement();
      const before = scroller?.scrollTop;
      scroller?.scrollTo(0, scroller.scrollHeight);
      return before === scroller?.scrollTop;
    });
    if (isAtEnd) return;
  }
}

/** By what a record list lets its user choose, and what it adds up: its table in the server's words. */
interface List {
  model: string;
  orders: string[];
  terms: Value[];
  groups: string[];
  sums: string[];
}

/** Runs in the page. Only the development build gives the component of an element. */
function listsShown(): List[] {
  /** See `ListTable`. */
  interface Table {
    model: string;
    orders?: [number, string, orderby: string][];
    filters?(): [number, string, domain: Value[] | (() => Value[])][];
    groups?: [number, string, parameter: string][];
    favorites?(): Value;
    search?: { fields?: string[] };
    sums?: { field: string }[];
  }
  const { ng } = window as never as { ng: { getComponent(element: Element): { table?: Table } | null } };
  const tables = [...document.querySelectorAll('*')].map((element) => ng.getComponent(element)?.table);
  return tables
    .filter((table) => !!table && ['orders', 'filters', 'groups', 'sums'].some((choice) => choice in table))
    .map((table) => ({
      model: table!.model,
      orders: (table!.orders ?? []).map(([, , orderby]) => orderby).filter(Boolean),
      terms: [
        ...(table!.filters?.() ?? []).flatMap(([, , domain]) => (typeof domain === 'function' ? domain() : domain)),
        ...(table!.search?.fields ?? []).map((field) => [field, 'ilike', 'a']),
        ...(table!.favorites ? [table!.favorites()] : []),
      ],
      groups: (table!.groups ?? []).map(([, , parameter]) => parameter),
      sums: (table!.sums ?? []).map(({ field }) => field),
    }));
}

/** The server refuses a field that the model lacks; a sum of it is missing. */
async function askFor({ model, orders, terms, groups, sums }: List, demo: Client): Promise<void> {
  for (const order of ['id', ...orders]) await demo.call(model, 'search_read', [terms, ['id'], 0, 1, order]);
  for (const group of groups) await demo.call(model, 'read_group', [[], [group.split(':')[0]!], [group]]);
  const [all] = (await demo.call(model, 'read_group', [[], sums, []])) as Record<string, Value>[];
  for (const sum of sums) assert.ok(sum in all!, `${model} adds up no ${sum}`);
}
