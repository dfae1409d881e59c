/*
 * Checks the screens as a whole. Some tests read the source and compare addresses, scopes and date
 * fields with the tables that should know them; others open the screens in a narrow, enlarged or
 * sideways layout, or use them by keyboard alone. The long walk turns each address into an
 * opening, hands it to a visitor that waits until the page is at rest, and gathers the faults by
 * address to report them together. The visitor listens to the page's errors and requests from
 * outside, and runs a function inside the page to learn what can be seen.
 */
import assert from 'node:assert/strict';
import { globSync, readFileSync } from 'node:fs';
import { test } from 'node:test';
import type { Page, Request } from 'playwright-core';
import { areas } from '../server/areas/areas.ts';
import { Client } from '../server/http/client.ts';
import type { Value, Values } from '../server/orm/values.ts';
import { openApp, until } from './support/app.ts';
import { Listener } from './support/keyboard.ts';
import { screenAddresses } from './support/route-tables.ts';
import { type Opening, openingOf, openScreen, PARAMETERS, STATES, subjectOf } from './support/screens.ts';

/** Blank on purpose. */
const HEADER_ONLY = [
  // Until something is typed.
  '/app/search',
  // These forms only publish: a group is changed under "/app/genericgroups".
  '/app/business/business-edit/:id',
  '/app/groups/group-edit/:id',
  '/app/organizations/organization-edit/:id',
];
/** The products' list and view also ask for fields that no product has, and show none of them. */
const ASKS_FOR_MORE = /^\/app\/(sales|purchases)\/product/;
/** What never ends takes the whole patience, so the walk stops at so many faulty screens. */
const ENOUGH = 5;

/**
 * Keys from every Spanish dictionary in one set. A key that turns up as text on a screen is one
 * that was never translated.
 */
const KEYS = new Set(
  globSync('src/assets/i18n/**/es.json').flatMap((file) => Object.keys(JSON.parse(readFileSync(file, 'utf8')))),
);
/** One of the dictionaries', or what looks like one that they lack. */
const isKey = (word: string) => KEYS.has(word) || /^[A-Z]{2,}(_[A-Z\d]+)+$/.test(word);

/**
 * The length of the longest run without white space, as that is what can't be wrapped. For "Libro
 * Mayor" it is 5, and for an empty text 0.
 */
const longestWord = (text: string) => Math.max(...text.split(/\s+/).map(({ length }) => length));

/** Gives each text in the language that has the longest word for it. Chinese ones break anywhere. */
async function speakAtLength(page: Page): Promise<void> {
  await page.route('**/assets/i18n/**/es.json', (route) => {
    const file = `src${new URL(route.request().url()).pathname}`;
    const [texts, english] = [file, file.replace('es.json', 'en.json')].map(
      (name) => JSON.parse(readFileSync(name, 'utf8')) as Record<string, string>,
    );
    // The English dictionary leads the loop, so each of its keys must exist in the Spanish one
    // too; a missing one would make longestWord fail. If the Spanish text has a longest word of 6
    // letters and the English one of 9, the English text is shown.
    for (const [key, text] of Object.entries(english!)) {
      // Drawn in capitals, one that equals its key would pass for it.
      if (longestWord(text) > longestWord(texts![key]!) && text.toUpperCase() !== key) texts![key] = text;
    }
    return route.fulfill({ json: texts });
  });
}

const addresses = await screenAddresses();

/** Links to pages that only the server's website has: a tap on them does nothing. */
const NO_SCREEN = ['quotes', 'orders', 'invoices'].map((pages) => `/app/my-account/my-${pages}-view/`);

test('the tables of parameters and states name only what has a screen', () => {
  // Screens with a parameter are also known by their subject, since the tables may name them
  // either way.
  const known = new Set([...addresses, ...addresses.filter((address) => address.includes(':')).map(subjectOf)]);
  const named = [...Object.keys(PARAMETERS), ...Object.keys(STATES), ...HEADER_ONLY];
  assert.deepEqual(
    named.filter((name) => !known.has(name)),
    [],
  );
});

test('every address in the code leads to a screen or to the server', () => {
  const files = globSync('src/**/*.{ts,html}', { exclude: ['**/*.spec.ts'] });
  // Takes what follows a quote from "/app/" up to the closing quote, a question mark or another
  // end. The set drops addresses that are written in several places.
  const written = new Set(
    files.flatMap((file) => readFileSync(file, 'utf8').match(/(?<=['"`])\/app\/\w[^'"`;?…]*/g) ?? []),
  );
  // An endpoint's pattern may end in an optional slash, "{/}?", which has to go before its words
  // can be compared.
  const endpoints = areas.flatMap(({ routes = [] }) =>
    routes.map(({ pattern }) => pattern.pathname.replace('{/}?', '')),
  );
  const known = [...addresses, ...endpoints].map((address) => address.split('/'));
  // A parameter stands for any word, and an area's own address for its first screen.
  const leads = (address: string) => {
    // Each inserted expression becomes a lone colon, so "/app/x/${id}" turns into the words "",
    // "app", "x" and ":". Only the words of the address are compared, so a shorter address fits a
    // longer place, but a fixed word beyond the end of a place fits nothing.
    const words = address.replace(/\$\{[^}]*\}/g, ':').split('/');
    return known.some((place) =>
      words.every((word, at) => /^:|^$/.test(word) || /^:/.test(place[at] ?? '') || word === place[at]),
    );
  };
  // Without this lower bound a pattern that no longer matched anything would yield an empty list,
  // and the test would pass unnoticed. The similar counts in the next two tests serve the same
  // end.
  assert.ok(written.size > 100);
  // The three exceptions are expected exactly, so one that is no longer written in the code fails
  // the test as well.
  assert.deepEqual(
    [...written].filter((address) => !leads(address)),
    NO_SCREEN,
  );
});

test('every screen that can be opened for something reads it from its address', () => {
  const scopes =
    readFileSync('src/app/core/navigation/scope.ts', 'utf8').match(/(?<=^ {2}')\/app\/[^']+(?=':)/gm) ?? [];
  const pages = globSync('src/app/pages/**/*.page.ts').map((file) => readFileSync(file, 'utf8'));
  assert.ok(scopes.length > 10);
  // A scope counts as read when some page names its address as a type argument of Scoped.
  assert.deepEqual(
    scopes.filter((address) => !pages.some((page) => new RegExp(`Scoped<[^>]*'${address}'`).test(page))),
    [],
  );
});

test('every date in a view says how it reads, since a text may look like one', () => {
  const pages = globSync('src/app/pages/**/*.{ts,html}').map((file) => readFileSync(file, 'utf8'));
  // Quoted values are matched as a whole, so a ">" inside one doesn't end the tag too early.
  const rows = pages.flatMap((page) => page.match(/<app-field-row\b("[^"]*"|[^">])*>/g) ?? []);
  // Finds values such as "order.date_order" or "order.validity_date", but none where "_tz" follows
  // "date". A row with a pipe is left out, as the pipe already decides how the value reads.
  const dates = rows.filter((row) => /\[value\]="\w+\.(\w+_)?date(?!_tz)\w*["\s]/.test(row) && !/\|/.test(row));
  assert.ok(dates.length > 10);
  assert.deepEqual(
    dates.filter((row) => !/ format="/.test(row)),
    [],
  );
});

test('every screen opens on the sample data, with each of its tabs, and is whole at the largest text on a narrow phone', async (t) => {
  const app = await openApp(t, { width: 320, height: 640 });
  const { page } = app;
  const demo = await Client.of(app.url, 'demo');
  const visitor = new Visitor(page);
  const faults: Record<string, string[]> = {};
  // Any failure on the way becomes a fault of this address, so one broken screen doesn't end the
  // walk. Once five addresses have faults the others are skipped.
  const visit = async (address: string) => {
    if (Object.keys(faults).length >= ENOUGH) return;
    const found = await openingOf(demo, address)
      .then((opening) => visitor.visit(opening, HEADER_ONLY.includes(address)))
      .catch((failure: Error) => [failure.message]);
    if (found.length) faults[address] = found;
  };
  // The addresses outside "/app/" are visited before signing in, the others after it. A group
  // without members is absent from the result, hence the empty defaults.
  const { outside = [], inside = [] } = Object.groupBy(addresses, (address) =>
    address.startsWith('/app/') ? 'inside' : 'outside',
  );

  // These settings must precede the first load. The script runs anew in each document and doubles
  // the root font size, and the route must be there before the dictionary is asked for.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.addInitScript(() =>
    addEventListener('DOMContentLoaded', () => (document.documentElement.style.fontSize = '200%')),
  );
  await speakAtLength(page);
  await page.goto(app.url);
  await page.locator('input[name=user]').waitFor();
  for (const address of outside) await visit(address);
  await app.signIn('demo');
  await page.locator('wall-post').first().waitFor();
  for (const address of inside) await visit(address);

  t.diagnostic(`${addresses.length} addresses`);
  // One comparison at the end shows the faults of every visited screen together, under their
  // addresses.
  assert.deepEqual(faults, {});
});

test('at the largest text on a narrow phone names keep their words whole, and pictures give way', async (t) => {
  const app = await openApp(t, { width: 320, height: 640 });
  const { page } = app;
  await page.addInitScript(() =>
    addEventListener('DOMContentLoaded', () => (document.documentElement.style.fontSize = '200%')),
  );
  await app.signIn('demo');
  for (const [address, name] of [
    ['/app/wall/wall-list', 'Cooperativa Café Altura'],
    ['/app/business/business', 'Bici Mensajeros Andinos'],
  ] as const) {
    await openScreen(page, { url: address, state: {} });
    assert.deepEqual(await page.locator('h2', { hasText: name }).first().evaluate(brokenWords), []);
  }
});

test('a phone held sideways has room for lists and lines, and turned back it shows all as before', async (t) => {
  const app = await openApp(t, { width: 844, height: 390 });
  const { page } = app;
  // The height in which the visible content can be seen or scrolled, without the header and the
  // footer.
  const room = () => page.locator('ion-content:visible').evaluate((content) => content.clientHeight);
  await app.signIn('demo');
  for (const address of ['/app/business/business', '/app/my-events', '/app/sales/quotations']) {
    await openScreen(page, { url: address, state: {} });
    await page.locator('ion-content:visible app-search-box').waitFor();
    assert.ok((await room()) > 280, address);
  }
  await openScreen(page, { url: '/app/sales/quotation-view/3', state: {} });
  await page.getByRole('tab', { name: 'Productos' }).tap();
  // Held sideways, the sums are part of the scrolling content and take no fixed room from the
  // lines. Upright they sit in the footer, and only while the products' tab is open, as the last
  // steps check.
  await page.locator('ion-content:visible app-sums').first().waitFor();
  assert.ok((await room()) > 220);

  await page.setViewportSize({ width: 390, height: 844 });
  await page.locator('ion-header').getByRole('tab', { name: 'Información' }).tap();
  await page.locator('ion-footer app-sums').waitFor({ state: 'detached' });
  await page.getByRole('tab', { name: 'Productos' }).tap();
  await page.locator('ion-footer app-sums').waitFor();
});

test('a quotation is written, found, changed and confirmed by who only hears the app', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const keys = new Listener(page);
  // Goes the way of a person without sight or pointer: open the field, move to the search box,
  // type, move to the first result, select it with the space bar and accept.
  const choose = async (field: RegExp, typed: string) => {
    await keys.press('button', field);
    await keys.goTo('searchbox', /Buscar/);
    await page.keyboard.type(typed);
    await keys.goTo('radio', /./);
    await page.keyboard.press('Space');
    await keys.press('button', /^(Ok|Aceptar)$/i);
  };
  const type = async (field: RegExp, text: string) => {
    await keys.goTo('textbox', field);
    // Selecting everything first makes the typing replace the old value; otherwise 30 could be
    // added to the 3 already there.
    await page.keyboard.press('Control+A');
    await page.keyboard.type(text);
  };
  await app.signIn('demo');
  await app.open('/app/sales/quotations');

  await keys.press('button', /^Agregar$/);
  assert.equal((await keys.here()).name, 'Nueva Cotización');
  await keys.press('button', /^Guardar$/);
  // A refused save moves the focus to the field at fault, whose name and description must say what
  // is missing.
  const { name, description, states } = await keys.here();
  assert.deepEqual([name, description], ['Cliente obligatorio', 'El campo Cliente es obligatorio']);
  assert.equal(states['invalid'], 'true');
  await choose(/^Cliente/, 'Don Segundo');
  await keys.press('button', /^Agregar$/);
  assert.equal((await keys.here()).name, 'Nuevo Producto');
  await choose(/^Producto/, 'Mesa de pan');
  await type(/^Cantidad/, '3');
  await keys.press('button', /^Guardar$/);
  // The first press saves the product line, the second the quotation. The focus has returned below
  // the quotation's button by then, so that one is looked for backwards.
  await keys.press('button', /^Guardar$/, 'Shift+Tab');

  // Back in the list, at the button that was pressed there.
  assert.equal((await keys.here()).name, 'Agregar');
  // The card's name begins with the number of the quotation, which the steps below use to search
  // for it and to read it from the server.
  const [number] = (await keys.goTo('button', /Abarrotes Don Segundo/)).name.split(' ');
  await keys.goTo('textbox', /^Buscar/, 'Shift+Tab');
  await page.keyboard.type(number!);
  await page.getByRole('status').getByText('1 - 1 / 1').waitFor();
  await keys.press('button', new RegExp(`^${number}`));
  await keys.press('button', /^Editar$/);
  await keys.press('button', /^Editar Mesa de pan/);
  await type(/^Cantidad/, '30');
  await keys.press('button', /^Guardar$/);
  await keys.press('button', /^Guardar$/, 'Shift+Tab');
  await keys.press('button', /^Confirmar Venta$/);
  assert.equal((await keys.here()).role, 'alertdialog');
  await keys.press('button', /^Ok$/);

  // The result is read from the server by a client of its own, so it doesn't rest on what the page
  // claims.
  const demo = await Client.of(app.url, 'demo');
  const read = async (model: string, fields: string[], domain: Value[]) =>
    (await demo.call(model, 'search_read', [domain, fields])) as Values[];
  // Its button has gone, and the one beside it would cancel the order.
  assert.equal((await keys.here()).role, 'heading');
  const [order] = await read('sale.order', ['state', 'order_line'], [['name', '=', number!]]);
  const [line] = await read('sale.order.line', ['product_uom_qty'], [['id', 'in', order!['order_line']!]]);
  assert.deepEqual([order!['state'], line!['product_uom_qty']], ['sale', 30]);
});

/** Opens screens, and tells what is wrong with them. */
class Visitor {
  private readonly page: Page;
  /**
   * Filled by the listeners at any moment and emptied after each check, so an error is charged to
   * the screen or tab being checked when it is handed over.
   */
  private readonly errors: string[] = [];
  private readonly unanswered = new Set<Request>();
  /**
   * Only ever rises. A request that starts and ends during one look leaves the set as it was, but
   * not this count.
   */
  private asked = 0;

  constructor(page: Page) {
    this.page = page;
    page.on('pageerror', (error) => this.errors.push(`throws ${error.message}`));
    // The framework catches what a template or a handler throws, and logs it so.
    page.on('console', (said) => /^ERROR\b/.test(said.text()) && this.errors.push(`logs ${said.text()}`));
    page.on('request', (request) => {
      // A long poll stays open by design, and would keep every screen from coming to rest.
      if (!['fetch', 'xhr', 'script'].includes(request.resourceType()) || request.url().includes('longpolling')) return;
      this.unanswered.add(request);
      this.asked++;
    });
    // The request leaves the set only after its fields have been checked, so a screen can't count
    // as quiet before the errors of its last answer are in.
    page.on('requestfinished', async (request) => {
      this.errors.push(...(await unknownFields(request)).map((field) => `reads ${field}, which the server lacks`));
      this.unanswered.delete(request);
    });
    page.on('requestfailed', (request) => this.unanswered.delete(request));
    // The end of a request from the page left behind may never be reported, so those are dropped
    // when a new document has loaded.
    page.on('domcontentloaded', () => this.unanswered.clear());
  }

  /**
   * Opens the screen, checks it, and then goes through its tabs if it has more than one. It stops
   * at the first faulty tab, as later ones would often repeat the same fault.
   */
  async visit(opening: Opening, mayBeBlank: boolean): Promise<string[]> {
    await openScreen(this.page, opening);
    const faults = await this.faultsAtRest(opening.url, mayBeBlank);
    const tabs = await this.page.locator('[role=tab]:visible').all();
    for (const tab of tabs.length > 1 ? tabs : []) {
      if (faults.length) break;
      await tab.dispatchEvent('click');
      // A tab need not change the address or move the focus, so neither is checked here; but it
      // may never be blank.
      faults.push(...(await this.faultsAtRest(undefined, false)));
    }
    return faults;
  }

  /** Waits until the screen has come and asks for nothing more; what is amiss when the patience ends is a fault. */
  private async faultsAtRest(url: string | undefined, mayBeBlank: boolean): Promise<string[]> {
    let faults: string[] = [];
    await until(async () => {
      // Both values are taken before the look and compared after it, so the page has to be quiet
      // on both sides of it.
      const [asked, wasQuiet] = [this.asked, !this.unanswered.size];
      const seen = await this.page.evaluate(look);
      const isQuiet = wasQuiet && asked === this.asked;
      // These conditions may still mend themselves, so as long as one holds the page is looked at
      // again. Each entry is either a text or a falsy value, and the filter keeps the texts.
      const awaited = [
        url && seen.path !== url && `leads to ${seen.path}`,
        seen.pages !== 1 && `shows ${seen.pages} pages`,
        seen.isBlank && !mayBeBlank && 'is blank',
        url && !seen.hasFocus && 'leaves the focus behind',
        (seen.isLoading || !isQuiet) && 'never ends loading',
        seen.cut.length && `cuts "${seen.cut.join('", "')}"`,
      ].filter((fault) => typeof fault === 'string');
      const keys = [...new Set(seen.texts.match(/\w+/g)?.filter(isKey))];
      // Alerts and untranslated keys are reported but not waited for. They come from the latest
      // look, which replaces the findings of those before.
      faults = [...awaited, ...seen.failures.map((text) => `says "${text}"`), ...keys.map((key) => `shows ${key}`)];
      return !awaited.length;
    }).catch((failure: Error) => faults.length || faults.push(failure.message));
    return [...faults, ...this.errors.splice(0)];
  }
}

/** The server leaves out the fields that it doesn't know, and the screen would show them as empty. */
async function unknownFields(request: Request): Promise<string[]> {
  // Looks at data calls alone, and skips the product screens, which are known to ask for more.
  if (!request.url().includes('/web/dataset/') || ASKS_FOR_MORE.test(new URL(request.frame().url()).pathname))
    return [];
  // A read passes its fields as the second argument, other methods under the name "fields". A call
  // with no such list has nothing to compare.
  const { model, method, args, fields = method === 'read' ? args[1] : undefined } = request.postDataJSON().params;
  if (!Array.isArray(fields)) return [];
  // An answer is gone once the page has been loaded anew.
  const reply = await request
    .response()
    .then((response) => response?.json())
    .catch(() => undefined);
  // The records are in result.records or are the result itself. The first one is enough to tell:
  // if "name" and "foo" were asked for and it has only "name", the outcome is "foo" after the
  // model's name. An empty answer proves nothing and gives no fault.
  const record = (reply?.result?.records ?? reply?.result)?.[0];
  return record ? fields.filter((field) => !(field in record)).map((field) => `${model}.${field}`) : [];
}

/** Runs in the page: the words that begin on one line and end on another. */
function brokenWords(element: Element): string[] {
  // Examines the first text node only, so the element must contain one and should have its words
  // there.
  const text = document.createTreeWalker(element, NodeFilter.SHOW_TEXT).nextNode()!;
  // A word is a run of letters in any script. A range around it has one rectangle for each line
  // that it touches, so more than one means that it was broken.
  const words = [...text.textContent!.matchAll(/\p{L}+/gu)].filter(({ 0: word, index }) => {
    const range = new Range();
    range.setStart(text, index);
    range.setEnd(text, index + word.length);
    return range.getClientRects().length > 1;
  });
  return words.map(([word]) => word);
}

/** Runs in the page: what a person sees there, once the app has nothing left to do. */
async function look() {
  // A frame, an idle moment and another frame let pending work finish and be drawn. The idle wait
  // ends after a second at the latest, so a busy page can't block the look.
  await new Promise(requestAnimationFrame);
  await new Promise((idle) => requestIdleCallback(idle, { timeout: 1000 }));
  await new Promise(requestAnimationFrame);
  const shown = (selector: string, within: ParentNode = document) =>
    [...within.querySelectorAll<HTMLElement>(selector)].filter((element) => element.checkVisibility());
  // True if any part overlaps the window. A spinner further down, waiting to be scrolled to,
  // therefore doesn't count as loading.
  const isInSight = (element: Element) => {
    const { top, bottom, left, right } = element.getBoundingClientRect();
    return bottom > 0 && top < innerHeight && right > 0 && left < innerWidth;
  };
  // The tabs' own page only wraps the outlet with the real ones and is left out. More than one
  // left means that a change of screen is still going on.
  const pages = shown('ion-router-outlet > .ion-page:not(app-tabs)');
  const content = pages[0] && (shown('ion-content', pages[0])[0] ?? pages[0]);
  // These attributes are read aloud or shown as hints, so they are searched for untranslated keys
  // too.
  const labels = ['aria-label', 'placeholder', 'title', 'alt'].flatMap((name) =>
    shown(`[${name}]`).map((element) => element.getAttribute(name)),
  );
  /** By the screen's edge or by a box, without an ellipsis or a way to scroll there. */
  const isCut = (part: Node) => {
    // A text node has no box of its own, so a range around it is measured instead.
    const range = new Range();
    range.selectNode(part);
    const { right, width } = (part instanceof Element ? part : range).getBoundingClientRect();
    let box = part.parentElement;
    // What has no width isn't drawn, and what lies in ".unseen" is hidden deliberately.
    if (!width || box?.closest('.unseen')) return false;
    // Climbs outwards, and the nearest box that settles the matter decides: one that scrolls or
    // shows an ellipsis clears the part, one that clips it by more than a pixel condemns it. The
    // pixel allows for rounding.
    for (; box; box = box.parentElement) {
      const { overflowX, textOverflow } = getComputedStyle(box);
      if (/auto|scroll/.test(overflowX) || textOverflow === 'ellipsis') return false;
      if (overflowX !== 'visible' && right > box.getBoundingClientRect().right + 1) return true;
    }
    // No box has decided, so the window does: with a width of 320 a right edge at 331 is cut, one
    // at 321 is not.
    return right > innerWidth + 1;
  };
  const texts = document.createTreeWalker(pages[0] ?? document.body, NodeFilter.SHOW_TEXT);
  const cut: string[] = [];
  while (texts.nextNode()) if (isCut(texts.currentNode)) cut.push(texts.currentNode.textContent!.trim());
  // Controls are measured as elements, and the start of their markup names them in the fault.
  cut.push(
    ...shown('input, button, app-icon', pages[0])
      .filter(isCut)
      .map(({ outerHTML }) => outerHTML.slice(0, 80)),
  );
  // The result is copied out of the page, so it holds plain texts, numbers and flags but no
  // elements.
  return {
    cut,
    path: location.pathname,
    pages: pages.length,
    hasFocus: [pages[0], ...shown('ion-modal')].some((place) => place?.contains(document.activeElement)),
    isBlank: !content?.innerText.trim() && !(content && shown('input, textarea', content).length),
    isLoading: shown('.ion-page-invisible, ion-loading, .spinner, post-skeleton').some(isInSight),
    failures: shown('ion-alert, app-read-failure').map(({ innerText }) => innerText.replace(/\s+/g, ' ')),
    texts: [document.body.innerText, ...labels].join(' '),
  };
}
