/*
 * Drives the app in a browser from record to record and proves that going back leads to where the
 * way came from. A `Walk` keeps a stack of places: a step forward acts on the top one, pushes the
 * next and waits for it, while a step back leaves the top one, pops it and waits for the one
 * below. Where a test has subtests, they share one signed-in app, and walkFrom() gives them an
 * address and a stack of their own. What the server holds or fails is arranged before the tap that
 * meets it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { type App, openApp } from './support/app.ts';
import { agree, arrived, hold, loseAnswer, openAs } from './support/records.ts';
import { overlayIsGone } from './support/walk.ts';

/** A screen's tag, without "app-" where it begins so, and a text by which it shows the right record. */
type Place = readonly [screen: string, text: string | RegExp];

/** Goes from screen to screen by taps, and knows where each way back has to end. */
class Walk {
  /**
   * The last entry is the screen that must be shown now, and `tag` and arrive() read it without a
   * check. So reach() has to come before the other steps, and back() must not be called at the
   * first place, as nothing would be left to read.
   */
  private readonly way: Place[] = [];
  private readonly app: App;
  private readonly page: Page;

  constructor(app: App) {
    this.app = app;
    this.page = app.page;
  }

  /**
   * Built anew at each use, so it moves on with `way`; a locator kept from before a step still
   * means the old screen.
   */
  get screen(): Locator {
    return this.page.locator(this.tag);
  }

  /**
   * A place may leave out the prefix: `ticket-view` becomes `:is(ticket-view,
   * app-ticket-view).ion-page`. The class keeps out an element of the same name inside another
   * page, such as the `wall-comment` of a post.
   */
  private get tag(): string {
    const [screen] = this.way.at(-1)!;
    return `:is(${screen}, app-${screen}).ion-page`;
  }

  /**
   * Only records a place and waits for it. What leads there, be it a tap, an address or the menu,
   * must have been done before.
   */
  async reach(...place: Place): Promise<void> {
    this.way.push(place);
    await this.arrive();
  }

  /** Taps the first thing of the shown screen that a selector finds. */
  async follow(selector: string, ...place: Place): Promise<void> {
    await this.screen.locator(selector).first().tap();
    // Pushed after the tap, because `screen` would otherwise look for the selector on the page
    // that is still to come.
    await this.reach(...place);
  }

  /** A tab ends all pages, but not the way back to them. */
  async visitTab(): Promise<void> {
    await this.page.locator('.tab-bar').getByText('Grupos').tap();
    await this.reach('group-list', /1 - \d+ \/ \d+/);
  }

  async tapNotice(type: 'comment' | 'notification'): Promise<void> {
    // No element of the page is touched, so a notice can be tapped over any screen or alert. Its
    // type decides which screen has to open.
    await this.app.phone('deliverTap', { type });
    if (type === 'comment') await this.reach('com-messenger', 'Luis Alberto');
    else await this.reach('notification-list', /\d\d:\d\d:\d\d/);
  }

  /**
   * The app's button is looked for on the top screen, so the pop must follow the tap. More steps
   * are taken one by one, each with its own check: from wall, profile, contact form and group
   * list, back('key', 3) must show the form, the profile and the wall in turn.
   */
  async back(button: 'app' | 'browser' | 'key' = 'app', steps = 1): Promise<void> {
    if (button === 'app') await this.screen.locator('app-back-btn button').tap();
    else if (button === 'key') await this.app.phone('pressBack');
    else await this.page.goBack();
    this.way.pop();
    await this.arrive();
    if (steps > 1) await this.back(button, steps - 1);
  }

  private async arrive(): Promise<void> {
    const [, text] = this.way.at(-1)!;
    // The text first: the screen that is left may have the same tag.
    await this.screen.getByText(text).filter({ visible: true }).first().waitFor();
    await arrived(this.page, this.tag);
    await overlayIsGone(this.page);
  }
}

/**
 * The colon ends the label, so `Facturas` does not also find `Facturas de Proveedor: 2`.
 */
const counter = (label: string) => `app-counter button[aria-label^="${label}:"]`;
const link = (text: string) => `:is(a, [data-link]):has-text("${text}")`;
/**
 * The end of the text matters: without it, `1 - 1 / 12` would pass as well.
 */
const ONLY_ONE = /1 - 1 \/ 1\s*$/;
/**
 * An address and then a Place, in the order in which walkFrom() takes them; `as const` keeps the
 * tuple that the spread needs.
 */
const WALL = ['/app/wall/wall-list', 'wall-list', 'Aquí va la guía'] as const;
const TICKET = ['/app/helpdesks/ticket-view/72', 'ticket-view', 'Faltan dos panes'] as const;

/** Each part of a flow begins at an address of its own, whatever became of the one before. */
async function walkFrom(app: App, address: string, ...place: Place): Promise<Walk> {
  const walk = new Walk(app);
  await app.open(address);
  await walk.reach(...place);
  return walk;
}

test('through sales and projects, and the same way home', async (t) => {
  const app = await openApp(t);
  await app.signIn('demo');

  await t.test('from a ticket', async () => {
    const walk = await walkFrom(app, ...TICKET);
    await walk.follow(link('Huequita'), 'client-view', 'Huequita de la Nona Livia');
    // Pops the customer, so that the next link is looked for on the ticket again.
    await walk.back();
    await walk.follow(link('Panadería compartida'), 'project-view', 'Panadería compartida');
    await walk.follow(link('Semilla Despierta'), 'client-view', 'Tienda Naturista Semilla Despierta');
    await walk.follow(counter('Ventas'), 'quotation-list', ONLY_ONE);
    await walk.follow('.card-text', 'quotation-view', 'Semilla Despierta');
    await walk.follow(counter('Facturas'), 'invoice-list', ONLY_ONE);
    await walk.follow('.card-text', 'invoice-view', 'Semilla Despierta');
    // Six places lie above the ticket, from the project to the invoice, so six steps end at the
    // ticket. Browser and button are mixed, so each has to leave a history that fits the other.
    for (const button of ['browser', 'browser', 'app', 'app', 'app', 'app'] as const) await walk.back(button);
  });

  await t.test('from a customer by an opportunity', async () => {
    const walk = await walkFrom(app, '/app/sales/client-view/313', 'client-view', 'El Fogón de Zoila');
    await walk.follow(counter('Oportunidades'), 'opportunity-list', ONLY_ONE);
    await walk.follow('text=tabla de quesos', 'opportunity-view', 'tabla de quesos');
    await walk.follow(counter('Cotizaciones'), 'quotation-list', ONLY_ONE);
    await walk.follow('.card-text', 'quotation-view', 'PV00459');
    for (const button of ['browser', 'browser', 'browser', 'app'] as const) await walk.back(button);
  });

  await t.test("from a customer's projects, while the menu's entry means all", async () => {
    // The counter asks for the area's address, and the browser returns to the list's own.
    const walk = await walkFrom(app, '/app/sales/client-view/368', 'client-view', 'Luna de Azahar');
    await walk.follow(counter('Proyectos'), 'project-list', ONLY_ONE);
    await walk.follow('project-card [aria-label^=Ver]', 'project-view', 'Boda de los Ordóñez');
    await walk.back('browser');
    await walk.back();

    // The menu is used while the list narrowed to one customer is open, so a filter that stuck
    // would show.
    await walk.follow(counter('Proyectos'), 'project-list', ONLY_ONE);
    const menu = app.page.locator('ion-menu');
    await menu.evaluate((it: HTMLElement & { open(): Promise<void> }) => it.open());
    await menu.getByText('Gestión').tap();
    await menu.getByText('Proyectos').tap();
    // The tag is that of the customer's list too, so only the range tells them apart: `1 - 1 / 1`
    // there, a full first page of 15 here.
    await walk.reach('project-list', /1 - 15 \/ \d+/);
  });
});

test("one customer's sales lie over everybody's", async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  const walk = new Walk(app);
  await openAs(app, 'demo', '/app/sales/quotations');
  await walk.reach('quotation-list', /1 - 15 \/ \d+/);
  await page.locator('app-search-box:visible input').fill('PV00459');
  // Typing opens no page, yet the narrowed list gets a place of its own, so that the way back is
  // checked against one order and not against the full list.
  await walk.reach('quotation-list', ONLY_ONE);
  await walk.follow('.card-text', 'quotation-view', 'PV00459');
  await walk.follow(link('Zoila'), 'client-view', 'El Fogón de Zoila');
  // Read while the customer is still shown. With 3 sales, the list that opens has to say `1 - 3 /
  // 3`.
  const sales = Number(await walk.screen.locator(counter('Ventas')).innerText());
  await walk.follow(counter('Ventas'), 'quotation-list', new RegExp(`1 - ${sales} / ${sales}`));
  // Goes from the customer's sales over the customer and the order to the searched list, which has
  // the same tag as the list just left. Its box must still hold the words.
  for (const button of ['key', 'app', 'key'] as const) await walk.back(button);
  assert.equal(await walk.screen.locator('app-search-box input').inputValue(), 'PV00459');
});

test("a post's links open their records, and a profile its owner's chat and contact form", async (t) => {
  const app = await openApp(t);
  await app.signIn('demo');

  for (const [words, screen, name] of [
    ['un negocio', 'business-view', 'La Espiga Dorada'],
    ['una organización', 'organization-view', 'Cámara de Panaderos'],
    ['un grupo', 'group-view', 'Compras en conjunto'],
    ['un servicio', 'service-view', 'Taller de masa madre'],
    ['una persona de la comunidad', 'community-view', 'Carmen Wong'],
    ['un evento', 'my-event-view', 'Feria del Pan'],
    ['una petición a la red', 'network-order-view', 'PET-1214'],
  ]) {
    await t.test(words, async () => {
      const walk = await walkFrom(app, ...WALL);
      await walk.follow(link(words), screen, name);
      await walk.back();
    });
  }

  await t.test('un empresario', async () => {
    const owner = 'Luis Alberto Cárdenas';
    const walk = await walkFrom(app, ...WALL);
    await walk.follow(link('un empresario'), 'professional-view', owner);
    await walk.follow('social-actions .chat', 'messenger-view', owner);
    await walk.back('browser');
    await walk.follow('social-actions .contacto', 'contact-information', owner);
    await walk.back();
    await walk.back();
  });
});

test("a phone's back key retraces the way, also through tapped notices and tabs", async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await app.signIn('demo');

  await t.test("a customer's lists stay that customer's", async () => {
    const walk = await walkFrom(app, ...TICKET);
    await walk.follow(link('Panadería compartida'), 'project-view', 'Panadería compartida');
    await walk.follow(link('Semilla Despierta'), 'client-view', 'Tienda Naturista Semilla Despierta');
    await walk.follow(counter('Ventas'), 'quotation-list', ONLY_ONE);
    await walk.follow('.card-text', 'quotation-view', 'Semilla Despierta');
    await walk.follow(counter('Facturas'), 'invoice-list', ONLY_ONE);
    // The notice's screen lies on top of the customer's invoices, and the key must uncover these,
    // still narrowed to one.
    await walk.tapNotice('notification');
    await walk.back('key');
    await walk.visitTab();
    // Leaves group list, invoices, order, orders, customer and project in turn, so that the ticket
    // remains.
    await walk.back('key', 6);
  });

  await t.test('a message to an owner outlasts a notice, and its addressee a tab', async () => {
    const owner = 'Luis Alberto Cárdenas';
    const walk = await walkFrom(app, ...WALL);
    await walk.follow(link('un empresario'), 'professional-view', owner);
    await walk.follow('social-actions .contacto', 'contact-information', owner);
    await walk.screen.locator('textarea').fill('¿Abren el lunes?');
    await walk.tapNotice('comment');
    await walk.back('key');
    assert.equal(await walk.screen.locator('textarea').inputValue(), '¿Abren el lunes?');
    await walk.visitTab();
    await walk.back('key', 3);
  });

  await t.test("a post's comments are there again", async () => {
    const walk = await walkFrom(app, ...WALL);
    // The comment's own words identify its screen, so they are read before the tap leaves the
    // wall.
    const comment = (await walk.screen.locator('wall-comment app-html-view').first().innerText()).trim();
    await walk.follow('wall-comment time', 'wall-comment', comment);
    await walk.visitTab();
    await walk.back('key', 2);
  });

  await t.test('the checkout shows what would be paid now', async () => {
    const walk = await walkFrom(app, '/app/shopping-cart', 'shopping-cart', 'Confirmar Orden');
    await walk.follow('text=Confirmar Orden', 'onepage', 'Pagar');
    await walk.screen.locator('.total').getByText('$273.65').waitFor();
    await walk.visitTab();
    // Speaks to the server past the page, which last showed $273.65 and must find out the new
    // total by itself when the key leads back to it.
    const demo = await Client.of(app.url, 'demo');
    await demo.rpc('/shop/cart/update_json', { product_id: 524, line_id: 9051, set_qty: 2 });
    await walk.back('key');
    await walk.screen.locator('.total').getByText('$195.85').waitFor();
    // The key has to meet the checkout itself, so whatever lies over it must be gone first.
    await overlayIsGone(page);
    await walk.back('key');
  });

  await t.test('a question ends with its record', async () => {
    const walk = await walkFrom(app, ...TICKET);
    await walk.screen.locator('.view-toolbar button').first().tap();
    await page.locator('ion-alert').waitFor();
    await walk.tapNotice('notification');
    // Nobody has answered the alert. It has to leave the document and not just be covered, or it
    // would lie over the ticket again after the way back.
    await page.locator('ion-alert').waitFor({ state: 'detached' });
    await walk.back('key');
  });

  await t.test('a task that is being saved keeps its sheet', async () => {
    const walk = await walkFrom(app, '/app/todo/task/tasks', 'task', 'Tareas');
    await walk.screen.locator('.fab').tap();
    const sheet = page.locator('app-task-add');
    await sheet.locator('textarea').fill('Llamar al molino');
    // Failure and hold are both set before the tap. The first decides the answer, the second keeps
    // the request waiting, so that the key presses below fall into the time of saving.
    await app.server('fail', { match: 'note.note.create', how: '500' });
    const saving = await hold(page, 'note.note', '"create"');
    const save = sheet.getByRole('button', { name: 'Guardar', exact: true });
    await save.tap();
    await saving.asked();
    await page.locator('ion-loading:not(.ending, .overlay-hidden)').waitFor();
    // The first press may take away the loading sign; the second then meets the sheet while the
    // request is still held, and must not close it. Hence the wait between them.
    await app.phone('pressBack');
    await overlayIsGone(page);
    await app.phone('pressBack');
    // The error reaches the page only now. Once its message is confirmed, address and words must
    // be as before, so that saving can be tried again.
    await saving.release();
    await agree(page);
    assert.match(page.url(), /todo/);
    assert.equal(await sheet.locator('textarea').inputValue(), 'Llamar al molino');

    // A task that may be there already is made again only if its owner wants it.
    const unheard = await hold(page, 'note.note', '"create"');
    await save.tap();
    // With the answer lost, the page cannot know whether the task was made. The next tap has to
    // bring a question before a second `create`.
    await unheard.release(loseAnswer);
    await agree(page);
    await save.tap();
    await page.locator('ion-alert').getByText('ya se haya guardado').waitFor();
  });
});
