/*
 * Drives the to-do screens in a browser page and checks both what they show and which calls
 * reached the server. `openTodo` signs in, opens an address and hands back the locators and
 * actions of `hands`, which the tests take apart by name. Failures are set up before the tap that
 * meets them, by `app.server('fail', …)` or by holding a request and losing its answer; the calls
 * recorded since the last `forgetRequests` then show what went out. The ids and Spanish texts have
 * to agree with the data that the server starts with. The last test opens no page and reads the
 * built scripts from disk.
 */
import assert from 'node:assert/strict';
import { readdirSync, readFileSync } from 'node:fs';
import { test, type TestContext } from 'node:test';
import type { Locator } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { answered, type App, openApp, until } from './support/app.ts';
import { drag } from './support/drag.ts';
import { callsOf, hold, loseAnswer, stored } from './support/records.ts';

type Values = Record<string, unknown>;

/**
 * These records must exist before a test starts, and the tests lean on their contents too: 149 has
 * a summary with "Harina" in it, and a project task made from 148 is called "Renovar el permiso".
 */
const BUDGET_REVIEW = 149;
const STAFF_REVIEW = 9;
const PERMIT_TASK = 148;
const SHIFTS_TASK = 'Publicar el calendario de turnos';

/** The app at an address of the area, and what a person does there. */
async function openTodo(t: TestContext, address = '') {
  const app = await openApp(t);
  await app.signIn('demo');
  await app.page.goto(`${app.url}/app/todo${address}`);
  return { app, page: app.page, ...hands(app) };
}

/**
 * `button` looks a name up here when it searches inside something other than the screen itself, so
 * "Editar" within a row matches "Editar Cinta ancha", while on the screen it must be the whole
 * name. A pattern passed as the name finds no entry here and is used as it is.
 */
const OF_A_RECORD: Record<string, RegExp> = { Ver: /^Ver /, Editar: /^Editar /, Eliminar: /^Eliminar / };

function hands(app: App) {
  const { page } = app;
  // Ionic keeps earlier pages in the outlet and marks them as hidden, so without the `:not` a
  // button of a covered page could match as well. A locator is resolved anew at each use, which
  // lets `screen` follow the navigation.
  const screen = page.locator('app-tabs ion-router-outlet > .ion-page:not(.ion-page-hidden)');
  const sheet = page.locator('ion-modal').last();
  /** On a row or a card the name goes on with the record's. */
  const button = (name: string | RegExp, within = screen) =>
    within.getByRole('button', { name: (within !== screen && OF_A_RECORD[String(name)]) || name, exact: true });
  // Gives the arguments of each recorded call. Tests count the entries, and `sent` takes the last
  // argument of the last one, so a count means little unless `forgetRequests` ran after the
  // earlier attempts or these are counted in.
  const calls = (method: string, model = 'note.note') => callsOf(app, model, method);
  // `first()` is looked up again while it waits, so this ends when no element matches any longer,
  // not when one of several has gone. It also ends at once if there was none.
  const gone = (tag: string) => page.locator(tag).first().waitFor({ state: 'detached' });
  // The name matches as a part and in either case, so "OK" finds "Ok" too. It waits until no alert
  // is left, which would never end where the answer itself brings up another alert; such steps tap
  // the button on their own.
  const answer = async (name: string) => {
    await page.locator('ion-alert').getByRole('button', { name }).tap();
    await gone('ion-alert');
  };
  return {
    gone,
    screen,
    sheet,
    button,
    calls,
    answer,
    // Requires that the visible page is this one. Waiting for the tag alone could be met by a page
    // that is still in the outlet beneath.
    at: (tag: string) => screen.and(page.locator(tag)).waitFor(),
    tab: (name: string) => screen.getByRole('tab', { name }).tap(),
    row: (name: string) => screen.locator('todo-task-row', { hasText: name }),
    // Covers text fields and the buttons that open a chooser, so one helper serves to fill, to
    // read and to pass to `choose`.
    field: (name: string) => screen.locator(`edit-field[name=${name}]`).locator('input, textarea, button'),
    /** The values of the last create or write. */
    sent: async (method: string, model?: string) => (await calls(method, model)).at(-1)!.at(-1) as Values,
    // The option matches by a part of its text and the first match wins, so "Ana" is enough for a
    // longer name. The choice is confirmed with "Ok", and the sheet must be gone before the next
    // step taps what lay under it.
    choose: async (opener: Locator, option: string) => {
      await opener.tap();
      await sheet.locator('.option', { hasText: option }).first().tap();
      await button('Ok', sheet).tap();
      await gone('ion-modal');
    },
    /** Does something that has the list read with this in its request, and waits until it shows the answer. */
    reading: async (part: string, act: () => Promise<void>) => {
      // Address and body are joined, since the model method shows in the one and the filter, order
      // or search word in the other.
      const isRead = (sent: string) => sent.includes('/search_read') && sent.includes(part);
      // The wait is set up before `act` runs, because a request that leaves during the action
      // would be missed by a listener added after it.
      const [request] = await Promise.all([page.waitForRequest((r) => isRead(r.url() + r.postData())), act()]);
      await answered(request);
      return ((await (await request.response())!.json()) as { result: { length: number } }).result;
    },
    /** Two taps, the second before anything could answer the first. */
    doubleTap: async (target: Locator) => {
      // The trial tap waits until the element is visible, steady, enabled and uncovered, without
      // touching it. The clicks made inside the page have no such checks. Both run in one turn of
      // the page's script, so no answer can come between them and the app itself must ignore the
      // second.
      await target.tap({ trial: true });
      await target.evaluate((element: HTMLElement) => [element.click(), element.click()]);
    },
  };
}

test('a notebook is filled line by line, and its tasks are edited, ticked and deleted', async (t) => {
  const todo = await openTodo(t);
  const { app, page, screen, button, calls, sent, answer, at, tab, row, field, choose, reading, gone, doubleTap } =
    todo;
  await button('Agregar').tap();
  await field('name').fill('Mudanza');
  const entry = screen.getByLabel('Nueva tarea');
  await gone('ion-loading');
  // Each "\n" is a press of Enter, which ends a task. The text has five pieces but gives four
  // tasks: the empty one is dropped, and "Llaves", which no Enter follows, is still taken when the
  // notebook is saved.
  await entry.pressSequentially('Cajas\n\nCinta: a < b\nCamión\nLlaves');
  await app.server('fail', { match: 'note.book.create', how: '500' });
  await button('Guardar').tap();
  await answer('OK');
  // The refused save has already sent a create. Forgetting it makes the count of 1 below speak for
  // the double tap alone.
  await app.forgetRequests();
  await doubleTap(button('Guardar'));
  const card = screen.locator('.quor-card', { hasText: 'Mudanza' });
  await card.getByText('4 Tareas').waitFor();
  assert.equal((await calls('create', 'note.book')).length, 1);
  // The tasks travel inside the notebook's create, with their values in the third place of each
  // entry. The newest line comes first, and typed text is sent as HTML, so "a < b" becomes "a &lt;
  // b"; the task form later has to show it as typed.
  const lines = (await sent('create', 'note.book'))['book_todo_ids'] as [0, false, Values][];
  assert.deepEqual(
    lines.map(([, , { memo }]) => memo),
    ['Llaves', 'Camión', 'Cinta: a &lt; b', 'Cajas'],
  );
  await page.goBack();
  await page.waitForURL(/todo\/task$/);
  // This counts over the whole page, hidden screens included: going back must leave a single list
  // in the outlet, not a second one on top of the first.
  await until(async () => (await page.locator('app-task').count()) === 1);

  await card.getByText('Mudanza').tap();
  await row('Cinta').waitFor();
  await gone('ion-loading');
  await entry.tap();
  // This line stays unsaved while another task is edited, one is ticked and one deleted. It must
  // still stand in the notebook after each return and be kept by the "Guardar" further down.
  await entry.pressSequentially('Sin guardar\n');
  await row('Sin guardar').waitFor();
  await button('Editar', row('Cinta')).tap();
  await at('app-task-edit');
  assert.equal(await field('memo').inputValue(), 'Cinta: a < b');
  await field('memo').fill('Cinta ancha');
  await button('Guardar').tap();
  await row('Cinta ancha').waitFor();
  await row('Cajas').getByRole('checkbox').tap();
  await screen.locator('todo-task-row').last().getByText('Cajas').waitFor();
  await button('Eliminar', row('Llaves')).tap();
  await answer('Eliminar');
  await row('Llaves').waitFor({ state: 'detached' });
  await row('Sin guardar').waitFor();
  await button('Guardar').tap();
  await button('Ver', card).tap();
  await row('Cajas').getByRole('checkbox', { checked: true }).waitFor();
  // Four tasks are left, with "Cajas" already done. Ticking "Camión" has the list read again with
  // open tasks first, so places 0 and 1 hold the open ones and place 2, the third row, must be a
  // ticked one.
  await reading('open DESC', () => row('Camión').getByRole('checkbox').tap());
  await screen.locator('todo-task-row').nth(2).getByRole('checkbox', { checked: true }).waitFor();
  await button('Regresar').tap();

  await tab('Tareas');
  const completed = async () => Number(await screen.locator('.group_title span').innerText());
  const before = await completed();
  // A refused tick has to be taken back on the screen. The double tap after it must close the task
  // once: a second click that got through would show in the number of calls.
  await app.server('fail', { match: 'note.note.action_close', how: 'error' });
  await row('Cinta ancha').getByRole('checkbox').tap();
  await answer('OK');
  await row('Cinta ancha').getByRole('checkbox', { checked: false }).waitFor();
  await app.forgetRequests();
  await doubleTap(row('Cinta ancha').getByRole('checkbox'));
  await row('Cinta ancha').waitFor({ state: 'detached' });
  assert.deepEqual([await completed(), (await calls('action_close')).length], [before + 1, 1]);
  await button('Eliminar', row('Sin guardar')).tap();
  await answer('Eliminar');
  await row('Sin guardar').waitFor({ state: 'detached' });

  await choose(button(/Agrupar/), 'Libretas');
  await choose(button(/Ordenar/), 'Z-A');
  await button(/Ordenar.*Z-A/).waitFor();
  // Loading the address anew drops all that the page held in memory, so the grouping and the order
  // must have been kept elsewhere. "Mudanza" counts 3: four tasks and the added one, less "Llaves"
  // and "Sin guardar".
  await page.goto(`${app.url}/app/todo/task/tasks`);
  await screen.locator('.group_title', { hasText: 'Mudanza' }).getByText('3').waitFor();
  await button(/Ordenar.*Z-A/).waitFor();

  // Opened by its address, the screen has no earlier one of the app to go back to, so "Regresar"
  // must lead to the list of notebooks.
  await page.goto(`${app.url}/app/todo/notebook-view/1`);
  await button('Regresar').tap();
  await page.waitForURL(/task\/notebooks$/);
});

test('a notebook is saved although one of its tasks was deleted meanwhile', async (t) => {
  const { app, screen, button, at, row } = await openTodo(t, '/notebook-edit/1');
  // The form must have read the task before it is deleted behind its back. If the deletion came
  // first, the form would never know the task and the test would prove nothing.
  await row('Llamar al molino').waitFor();
  await screen.getByLabel('Nueva tarea').fill('Comprar levadura');
  const [gone] = await stored(app, 'note.note', [['name', '=', 'Llamar al molino']], ['name']);
  await (await Client.of(app.url, 'demo')).call('note.note', 'unlink', [[gone!['id'] as number]]);
  await button('Guardar').tap();
  await at('app-task');
  assert.equal((await stored(app, 'note.note', [['name', '=', 'Comprar levadura']], ['name'])).length, 1);
});

test('a saved task leaves its list as it was', async (t) => {
  const { page, screen, sheet, button, at, tab, row, field, gone } = await openTodo(t, '/task');
  await tab('Tareas');
  const search = screen.locator('app-search-box input');
  await search.fill('harina');
  await search.press('Enter');
  await row('Llamar al molino').waitFor({ state: 'detached' });
  await button('Agregar').tap();
  // The new task holds the searched word, and so does its later name. The row can therefore stay
  // in the filtered list, and its showing up again proves that the list took over the change.
  await sheet.getByRole('textbox').fill('Tamizar la harina');
  await button('Guardar', sheet).tap();
  await gone('ion-modal');
  await button('Editar', row('Tamizar la harina')).tap();
  await at('app-task-edit');
  await field('memo').fill('Cernir la harina');
  await button('Guardar').tap();
  await at('app-task');
  await row('Cernir la harina').waitFor();
  // The count of 1 tells a return to the same list from a new list opened on top, which could show
  // the same rows.
  assert.deepEqual([await search.inputValue(), await page.locator('app-task').count()], ['harina', 1]);
});

test('each tab has a search of its own, and keeps it', async (t) => {
  const { screen, tab, reading } = await openTodo(t, '/task/tasks');
  const search = screen.locator('app-search-box input');
  // No Enter is pressed here: typing alone must start the search. Waiting for the answer makes
  // sure that the search has taken effect before the tab changes.
  await reading('horno', () => search.fill('horno'));
  await tab('Notas');
  assert.equal(await search.inputValue(), '');
  await tab('Tareas');
  assert.equal(await search.inputValue(), 'horno');
});

test('ticking under "Active" makes the next pages skip no task; rows are dragged into a manual order', async (t) => {
  const { app, page, screen, sheet, button, calls, choose, reading, gone } = await openTodo(t, '/task/tasks');
  await choose(button(/Agrupar/), 'Ninguno');
  await button(/Agrupar.*Ninguno/).waitFor();
  const active = '["its_sub_todo","=",false],["open","=",true]';
  // `length` in the answer counts all matching tasks, not those of the first page, so the rows
  // reach this number only when the last page has been added.
  const { length: all } = await reading(active, () => choose(button(/Filtrar/), 'Activ'));
  const rows = screen.locator('todo-task-row');
  await rows.nth(14).waitFor({ state: 'attached' });
  // The ten clicks are made in the page at once, before the list can react. The closed tasks then
  // drop out of the server's filter and the open ones move up ten places; a next page asked for by
  // the number of rows shown would pass over ten tasks.
  await rows.evaluateAll((held) => held.slice(0, 10).forEach((row) => row.querySelector('button')!.click()));
  await until(async () => (await calls('action_close')).length === 10);
  // Each round scrolls to the last row, which brings in the next page, until the element for a
  // further page has gone.
  await until(async () => {
    await rows.last().evaluate((last) => last.scrollIntoView());
    return !(await screen.locator('app-next-page').count());
  });
  assert.deepEqual([await rows.count(), await rows.getByRole('checkbox', { checked: true }).count()], [all, 10]);

  await page.goto(`${app.url}/app/todo/task-right-menu`);
  await reading('"sort":""', () => sheet.getByRole('switch').tap());
  await gone('ion-modal');
  await button(/Ordenar.*Mi orden/i).waitFor();
  await rows.locator('ion-reorder').first().tap({ trial: true });
  const [first, second] = await rows.allInnerTexts();
  const handle = (await rows.locator('ion-reorder').first().boundingBox())!;
  await drag(app, [handle.x + 22, handle.y + 22], [0, 100]);
  // The counts add up over the test: 1 after the drag, 3 after both arrow keys. Each move is thus
  // sent once.
  const sequence = async () => (await app.requests()).filter(({ path }) => path.endsWith('resequence')).length;
  const leads = (...names: unknown[]) =>
    until(async () => (await rows.allInnerTexts()).slice(0, 2).join() === names.join());
  await leads(second, first);
  await until(async () => (await sequence()) === 1);
  // The keyboard stays with the row that it moves.
  await rows.first().getByLabel('Reordenar').press('ArrowDown');
  await leads(first, second);
  // The key goes to whatever has the focus, with no row named. It undoes the step down, so the
  // order is second, first again, and this is what the list must show after it is loaded anew.
  await page.keyboard.press('ArrowUp');
  await until(async () => (await sequence()) === 3);
  await page.goto(`${app.url}/app/todo/task/tasks`);
  await choose(button(/Ordenar/), 'Mi orden');
  await leads(second, first);
});

test('minutes are drawn from a template, formatted, given tasks and duplicated', async (t) => {
  const todo = await openTodo(t, '/task/reviews');
  const { app, page, screen, sheet, button, calls, sent, answer, at, tab, row, field, choose, gone, doubleTap } = todo;
  await button('Agregar').tap();
  await at('app-review-edit');
  assert.ok(await button('Guardar').isDisabled());
  // Neither attendees nor text are entered by hand: the group has to bring the first and the
  // template the second. The waits keep the next step from running before they are filled in.
  await choose(field('group_id'), 'Comité de dirección');
  await field('attendees_ids').getByText('Ana').waitFor();
  await choose(field('template_id'), 'Reunión de dirección');
  const editor = screen.getByRole('textbox', { name: 'Descripción' });
  await editor.getByText('Decisiones').waitFor();
  await field('name').fill('Acta nueva');

  /** Each word gets a paragraph of its own and these tools, and must then look so. */
  const formats: [word: string, tools: string[], look: string][] = [
    ['uno', ['Negrita', 'Cursiva', 'Subrayado', 'Tachado'], ':is(b, i, u, s) :is(b, i, u, s) :is(b, i, u, s) > *'],
    ['dos', ['Cita'], 'blockquote'],
    ['tres', ['Código'], 'code, pre'],
    ['cuatro', ['Encabezado 1'], 'h1'],
    ['cinco', ['Lista con viñetas'], 'ul li'],
    ['seis', ['Superíndice'], 'sup'],
    ['siete', ['Más sangría', 'Más sangría', 'Menos sangría'], '[style*="margin-inline-start: 24px"]'],
    ['ocho', ['De derecha a izquierda'], '[dir=rtl]'],
    ['nueve', ['Tamaño', 'Grande'], '[style*="24px"]'],
    ['diez', ['Encabezado', 'Encabezado 4'], 'h4'],
    ['once', ['Color del texto', 'Rojo', 'Color de fondo', 'Amarillo'], '[style*=color] [style*=color]'],
    ['doce', ['Fuente', 'Monoespaciada'], '[style*=monospace]'],
    ['trece', ['Alineación', 'Centrar'], '[style*=center]'],
    ['catorce', ['Negrita', 'Quitar formato'], 'p:not(:has(b))'],
  ];
  await gone('ion-loading');
  await editor.getByText('Entró').tap();
  await page.keyboard.press('End');
  // The empty first piece yields a leading Enter, which ends the template's line, so "uno" starts
  // a paragraph of its own. All the words are typed before any is formatted, or a format could
  // carry over into the next paragraph.
  await page.keyboard.type(['', ...formats.map(([word]) => word), 'enlace', 'medios'].join('\n'));
  const select = (word: string) =>
    editor.getByText(word, { exact: true }).evaluate((text) => getSelection()!.selectAllChildren(text));
  const toolbar = screen.locator('rich-text-toolbar');
  // The tools are tapped in the order given, as some open a menu in which the next one stands. For
  // "siete", two steps in and one step out must leave a single one of 24 pixels; for "catorce",
  // the bold that was just set must be gone again.
  for (const [word, tools] of formats) {
    await select(word);
    for (const tool of tools) await button(tool, toolbar).tap();
  }
  const insert = async (word: string, tool: string, address: string) => {
    await select(word);
    await button(tool, toolbar).tap();
    await toolbar.getByRole('textbox').fill(address);
    await page.keyboard.press('Enter');
  };
  await insert('enlace', 'Enlace', 'acme.example/plan');
  // An address from elsewhere is refused with a message while the toolbar's field stays open, so
  // it is cancelled before the same word gets a video from the app's own address.
  await insert('medios', 'Video', 'https://videos.invalid/7');
  await toolbar.getByText('Solo se insertan videos').waitFor();
  await button('Cancelar', toolbar).tap();
  await insert('medios', 'Video', `${app.url}/embed/velquin0002`);
  // Left without `await` on purpose: the listener has to stand before the tap opens the file
  // chooser, and its result is taken afterwards.
  const chooser = page.waitForEvent('filechooser');
  await button('Imagen', toolbar).tap();
  await (await chooser).setFiles('server/data/pictures/priorities/1.png');
  await editor.locator('img').waitFor();
  await button('Guardar').tap();

  const card = screen.locator('.quor-card', { hasText: 'Acta nueva' });
  await button('Ver', card).tap();
  assert.deepEqual((await sent('create'))['attendees_ids'], [[6, false, [1, 2, 3]]]);
  const shown = screen.locator('app-html-view');
  for (const [word, , look] of formats) await shown.locator(look).filter({ hasText: word }).first().waitFor();
  await shown.locator('[data-link="https://acme.example/plan"]', { hasText: 'enlace' }).waitFor();
  await shown.locator('iframe[sandbox]').waitFor();
  await shown.locator('img').waitFor({ state: 'attached' });

  await button('Editar').tap();
  // This title is never saved. The card goes on showing "Acta nueva", while the form must offer
  // the typed title again after a change of tab, and keep it through a look at the tasks.
  await field('name').fill('Acta sin guardar');
  const addTask = async (memo: string, how: string) => {
    await button('Nueva tarea').tap();
    await sheet.getByRole('textbox').fill(memo);
    // Both ways of saving are tapped twice. Two tasks in the list afterwards show that each call
    // of `addTask` made just one.
    await doubleTap(button(how, sheet));
    await sheet.waitFor({ state: 'detached' });
  };
  await addTask('Acuerdo uno', 'Guardar');
  await button('Tareas: 1').waitFor();
  await addTask('Acuerdo dos', 'Guardar y mostrar');
  await screen.locator('.view-title', { hasText: 'Acuerdo dos' }).waitFor();
  await button('Regresar').tap();
  await button('Tareas: 2').tap();
  await row('Acuerdo uno').waitFor();
  assert.equal(await screen.locator('todo-task-row').count(), 2);

  await tab('Notas');
  await card.getByText('Acta nueva').tap();
  await at('app-review-edit');
  await button('Recuperar').tap();
  assert.equal(await field('name').inputValue(), 'Acta sin guardar');
  await button('Tareas: 2').tap();
  await row('Acuerdo uno').waitFor();
  await button('Regresar').tap();
  await until(async () => (await field('name').inputValue()) === 'Acta sin guardar');
  const pending = Number(await button(/^Pendientes/).innerText());
  await app.forgetRequests();
  await button(/^Pendientes/).tap();
  await at('app-task');
  await until(async () => (await screen.locator('todo-task-row').count()) === pending);
  assert.equal((await calls('read_group')).length, 1);
  assert.ok(await button('Agregar').isDisabled());
  // While the list is narrowed by the notes filter, the tasks just made don't show and none can be
  // added. Taking the filter off must bring back both.
  assert.equal(await row('Acuerdo').count(), 0);
  await button(/Filtrar.*Notas/).tap();
  await row('Acuerdo dos').waitFor();
  assert.ok(await button('Agregar').isEnabled());

  await tab('Notas');
  await button('Ver', card).tap();
  await app.server('fail', { match: 'note.note.copy', how: 'error' });
  await button('Duplicar').tap();
  // `answer` can't be used here, as the confirmation is followed by the alert with the error. The
  // next line therefore waits for the confirmation alone to go.
  await page.locator('ion-alert').getByRole('button', { name: 'Ok' }).tap();
  await gone('ion-alert:not(.alert-error)');
  await answer('OK');
  const copying = await hold(page, '"copy"');
  await button('Duplicar').tap();
  await answer('Ok');
  // The request reaches the server but its answer is lost, so the app can't know whether a copy
  // exists. That is why the next attempt must ask before it sends anything.
  await copying.release(loseAnswer);
  await answer('OK');
  await doubleTap(button('Duplicar'));
  await page.locator('ion-alert').getByRole('button', { name: 'Ok' }).tap();
  await page.locator('ion-alert').getByText('ya se haya guardado').waitFor();
  // Two calls so far: the refused one and the one whose answer was lost. The double tap has sent
  // none while the question is open; "Guardar" lets the third go out.
  assert.equal((await calls('copy')).length, 2);
  await answer('Guardar');
  await screen.locator('.view-title', { hasText: 'Acta nueva (copia)' }).waitFor();
  assert.equal((await calls('copy')).length, 3);
});

test("a colleague's text leads nowhere while it is edited, asks for nothing, and is saved as it was", async (t) => {
  const { app, page, screen, button, sent, at } = await openTodo(t);
  const luis = await Client.of(app.url, 'luis');
  // The markup is created through the client, not typed in the editor, so it holds things the
  // editor must cope with: a link, pictures and a background with addresses of their own. Opening
  // and editing the text must request none of those under "/web/act".
  const memo =
    `<h2 style="-webkit-user-modify: read-only"><a href="${app.url}/embed/x">Presupuesto aprobado</a></h2>` +
    '<p>Falta</p><p><img alt="" src="/web/act?1">Sello</p><p style="color: red; background: url(/web/act?2)">Firma</p>';
  const attendees_ids = [[6, false, [2]]];
  const id = await luis.call('note.note', 'create', [{ name: 'Acta', its_minute: true, attendees_ids, memo }]);
  await page.goto(`${app.url}/app/todo/review-edit/${String(id)}`);
  await at('app-review-edit');
  // The tapped text is a link. That "Falta" can be tapped next shows that the form was not left.
  await screen.getByText('Presupuesto aprobado').tap();
  await screen.getByText('Falta').tap();
  await page.keyboard.press('End');
  await page.keyboard.type(' pan');
  await button('Guardar').tap();
  await at('app-task');
  // The comparison takes in the whole text: apart from the typed word, no attribute or style may
  // be changed, dropped or put in another order.
  assert.equal((await sent('write'))['memo'], memo.replace('Falta', 'Falta pan'));
  assert.deepEqual(
    (await app.requests()).filter(({ path }) => path === '/web/act'),
    [],
  );
});

test('what is left untouched is not written, and a task becomes project work', async (t) => {
  const todo = await openTodo(t, '/task');
  const { app, page, screen, sheet, button, calls, sent, answer, at, tab, row, field, choose, gone, doubleTap } = todo;
  /** Opens a form, and gives what the server holds. */
  const edit = async (form: string, id: number) => {
    // Loading the address makes the form start from what the server holds, so nothing carries over
    // from the edit before.
    await page.goto(`${app.url}/app/todo/${form}/${id}`);
    await at(`app-${form}`);
    return (await stored(app, 'note.note', [['id', '=', id]], ['name', 'memo']))[0];
  };
  const save = async () => {
    await button('Guardar').tap();
    await at('app-task');
    return sent('write');
  };

  await tab('Tareas');
  await button('Agregar').tap();
  await sheet.getByRole('textbox').fill('Primero');
  // A refusal has to leave the sheet open, since the text is filled in there again without a new
  // "Agregar".
  await app.server('fail', { match: 'note.note.create', how: 'false' });
  await button('Guardar', sheet).tap();
  await answer('OK');
  // One text gives two values. The name stays plain and is cut after 30 characters, counting the
  // line break and the last blank, before "..." is added; the memo keeps the whole text as HTML,
  // with the break as "<br>".
  await sheet.getByRole('textbox').fill('a < b\ny después todo lo demás que falta');
  await button('Guardar', sheet).tap();
  await row('a < b').waitFor();
  const { name, memo } = await sent('create');
  assert.deepEqual(
    [name, memo],
    ['a < b\ny después todo lo demás ...', 'a &lt; b<br>y después todo lo demás que falta'],
  );

  const review = await edit('review-edit', BUDGET_REVIEW);
  const editor = screen.getByRole('textbox', { name: 'Descripción' });
  await editor.getByText('Harina').tap();
  await field('name').fill('Otro título');
  // Tapping into the editor is no change. Only the id and the edited title may be written, or a
  // summary that the editor has laid out in its own way would replace the stored one.
  assert.deepEqual(await save(), { id: BUDGET_REVIEW, name: 'Otro título' });
  assert.equal((await edit('review-edit', BUDGET_REVIEW))!['memo'], review!['memo']);
  await editor.getByText('Harina').waitFor();
  await gone('ion-loading');
  await editor.getByText('Harina').tap();
  await page.keyboard.press('End');
  await page.keyboard.type(' fina');
  await button('Lista con viñetas').and(page.locator(':disabled')).waitFor();
  assert.equal(await page.evaluate(() => 'ran' in window), false);
  const typed = String((await save())['memo']);
  // After a real change the rest of the markup must still be there. The gap of one to six
  // characters allows for a plain blank as well as for "&nbsp;".
  assert.match(typed, /<a href="https:\/\/archivo.*<table class="table table-bordered">.*Harina.{1,6}fina.*color: red/);

  await edit('task-edit', PERMIT_TASK);
  await choose(field('user_id'), 'Ana');
  assert.deepEqual(Object.keys(await save()).sort(), ['id', 'user_id']);

  await edit('task-edit', PERMIT_TASK);
  const formatted = screen.locator('edit-field[name=memo]').getByRole('textbox');
  await formatted.fill('Sin guardar');
  await field('new_project_name').fill('Permisos al día');
  await field('new_project_key').fill('permisosaldia');
  await choose(field('project_user_id'), 'Jorge');
  // The task is written before the project is made, so this refusal stops the first attempt early.
  // The total of one `create_project` below covers that attempt and the double tap together.
  await app.server('fail', { match: 'note.note.write', how: 'false' });
  await button('Crear proyecto').tap();
  await answer('OK');
  await doubleTap(button('Crear proyecto'));
  await field('project_id').getByText('Permisos al día').waitFor();
  await choose(field('user_task_id'), 'Jorge');
  await doubleTap(button('Crear Tarea'));
  await field('task_id').getByText('Renovar el permiso').waitFor();
  assert.deepEqual([(await calls('create_project')).length, (await calls('create_task')).length], [1, 1]);
  await formatted.getByText('Sin guardar').waitFor();
  await save();
  // A stored link to another record reads as a pair whose first part is the id, which the
  // project's address needs.
  const [task] = await stored(app, 'note.note', [['id', '=', PERMIT_TASK]], ['project_id']);
  await page.goto(`${app.url}/app/projects/tasks/${(task!['project_id'] as unknown[])[0]}`);
  await page.locator('task-card', { hasText: 'Renovar el permiso' }).waitFor();
});

test('a template leaves a written title, and asks before it replaces a written summary', async (t) => {
  const { page, screen, answer, field, choose } = await openTodo(t, '/review-edit');
  const editor = screen.getByRole('textbox', { name: 'Descripción' });
  const template = field('template_id');
  await choose(template, 'Acta de reunión');
  await editor.getByText('Acuerdos').waitFor();
  // No question comes up here: title and summary are both still those of the first template, so
  // the second may replace them.
  await choose(template, 'Plantilla vacía');
  await until(async () => (await field('name').inputValue()) === 'Plantilla vacía');
  await field('name').fill('Harina');
  await editor.tap();
  await page.keyboard.type('Subió otra vez');
  await choose(template, 'Acta de reunión');
  // Declining must also put the template field back to the one chosen before, not just keep the
  // text.
  await answer('Cancelar');
  await template.getByText('Plantilla vacía').waitFor();
  await editor.getByText('Subió otra vez').waitFor();

  await choose(template, 'Acta de reunión');
  await answer('Ok');
  await editor.getByText('Subió otra vez').waitFor({ state: 'detached' });
  assert.equal(await field('name').inputValue(), 'Harina');
});

test('project work whose answer was lost is found again, and neither made twice nor cut off', async (t) => {
  const todo = await openTodo(t, `/task-edit/${PERMIT_TASK}`);
  const { app, page, button, answer, at, tab, field, choose, gone, calls } = todo;
  await tab('Seleccionar');
  // An existing project is picked first and then left for a new one. After the save, the new one
  // must be linked, not "Feria".
  await choose(field('project_id'), 'Feria');
  await tab('Crear proyecto');
  await field('new_project_name').fill('Permisos al día');
  await field('new_project_key').fill('permisosaldia');
  await choose(field('project_user_id'), 'Jorge');
  const creating = await hold(page, '"create_project"');
  // The app reads the task to find out whether the lost creation went through. With this read
  // broken off too it can't tell, and reports an error. The save that follows must then not cut
  // the link that the server has already made.
  const reading = await hold(page, '"note.note"', '"read"');
  await button('Crear proyecto').tap();
  await creating.release(loseAnswer);
  await reading.release((route) => route.abort());
  await answer('OK');
  await button('Guardar').tap();
  await at('app-task');

  await page.goto(`${app.url}/app/todo/task-edit/${PERMIT_TASK}`);
  await tab('Seleccionar');
  await field('project_id').getByText('Permisos al día').waitFor();
  await choose(field('user_task_id'), 'Jorge');
  const adding = await hold(page, '"create_task"');
  await button('Crear Tarea').tap();
  // This time the read is left alone, so the app can find the created task by itself: the field
  // fills in, no alert comes up, and nothing is created twice.
  await adding.release(loseAnswer);
  await field('task_id').getByText('Renovar el permiso').waitFor();
  assert.deepEqual([(await calls('create_project')).length, (await calls('create_task')).length], [1, 1]);
  await gone('ion-alert');
});

test('a form that a link has ended under other screens offers what was typed; a closed one does not', async (t) => {
  const { page, button, at, row, field, gone, sent } = await openTodo(t, `/review-view/${STAFF_REVIEW}`);
  // The form must open with the stored text even if a draft exists. The draft is offered through
  // "Recuperar" and not put in unasked.
  const editTask = async () => {
    await button('Editar', row(SHIFTS_TASK)).tap();
    await at('app-task-edit');
    await until(async () => (await field('memo').inputValue()) === SHIFTS_TASK);
    await gone('ion-loading');
  };
  // The link opens the review and ends the form without saving or closing it, which is the case
  // that has to keep the typed text.
  const leaveByReview = async (memo: string) => {
    await field('memo').fill(memo);
    await page.getByRole('link', { name: 'Ver Nota' }).tap();
    await gone('app-task-edit');
    await button(/^Tareas/).tap();
  };

  await button(/^Tareas/).tap();
  await editTask();
  await leaveByReview('Descartado');
  await editTask();
  await button('Recuperar').tap();
  // Going back closes the form in the ordinary way, unlike the link, so "Descartado" is given up
  // here. The next draft, "Publicar hoy", is the one that must be recovered and written.
  await button('Regresar').tap();
  await gone('app-task-edit');
  await editTask();
  await leaveByReview('Publicar hoy');
  await editTask();
  await button('Recuperar').tap();
  await button('Guardar').tap();
  await at('app-task');
  assert.equal((await sent('write'))['memo'], 'Publicar hoy');
});

// Needs a finished build in the directory that `WWW` names, or in "www".
test("the editor's code comes with the review's form, and else only when it is asked for", () => {
  const www = process.env.WWW ?? 'www';
  const scripts = readdirSync(www).filter((name) => name.endsWith('.js'));
  const code = new Map(scripts.map((name) => [name, readFileSync(`${www}/${name}`, 'utf8')]));
  const holding = (text: string) => scripts.filter((name) => code.get(name)!.includes(text));
  // A string inside the editor's code marks the script that holds it. It must be found in exactly
  // one: none leaves `editor` undefined, and more than one fails the next check.
  const [editor, ...others] = holding('squire-selection-start');
  assert.deepEqual(others, []);
  const comesWith = (screen: string) => {
    const needed = new Set(holding(screen));
    // Names added to a Set during the loop are visited as well, so this follows imports of imports
    // to the end, and a script that is already in is not taken twice.
    for (const name of needed) {
      // Matches imports that load together with the script. A call such as `import("./x.js")` has
      // a bracket before the quote and is passed over, as that code is fetched only when it is
      // asked for.
      for (const [, , other] of code.get(name)!.matchAll(/(from|import) ?"\.\/([^"]+)"/g)) needed.add(other!);
    }
    return needed.has(editor!);
  };
  assert.deepEqual(['app-review-edit', 'app-ticket-edit'].map(comesWith), [true, false]);
});
