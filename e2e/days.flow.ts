/*
 * Checks date filters with moments on both sides of midnight in two time zones. Records are named
 * after their moment, so the cards tell which ones a filter let through, and the test works out
 * the expected ones by itself. Orders go by shownDay() and tickets by localDay(), which differ at
 * midnight UTC.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { openApp } from './support/app.ts';
import { chooseInToolbar, openAs } from './support/records.ts';

const TODAY = '2026-11-18';
/** The last minutes and the first ones of a day in either zone, and midnight UTC, which stands for a picked day. */
const TIMES = ['16', '17', '18', '19', '20'].flatMap((day) =>
  ['00:00', '04:59', '05:00', '15:59', '16:00'].map((time) => `2026-11-${day} ${time}:00`),
);

/**
 * The Swedish locale writes year-month-day, so days compare as strings. 04:59 UTC on the 18th is
 * still the 17th in Guayaquil, 05:00 is the 18th.
 */
const localDay = (time: string, timeZone: string) =>
  new Date(`${time.replace(' ', 'T')}Z`).toLocaleDateString('sv', { timeZone });
/**
 * Midnight UTC on the 18th stays the 18th, though Guayaquil's clocks show 19:00 on the 17th.
 */
const shownDay = (time: string, timeZone: string) =>
  time.endsWith(' 00:00:00') ? time.slice(0, 10) : localDay(time, timeZone);

async function listed(page: Page, card: string): Promise<string[]> {
  // A moment such as `2026-11-18 04:59:00` has 19 characters, and sorting gives the order of
  // TIMES.
  return (await page.locator(`${card}:visible h2`).allInnerTexts()).map((name) => name.slice(0, 19)).sort();
}

// 21:00 in Guayaquil is 02:00 UTC on the 19th, and 07:00 in Shanghai is 23:00 UTC on the 17th, so
// there the UTC day is not TODAY.
for (const [timezone, time, offset] of [
  ['America/Guayaquil', '21:00', '-05:00'],
  ['America/Guayaquil', '07:00', '-05:00'],
  ['Asia/Shanghai', '21:00', '+08:00'],
  ['Asia/Shanghai', '07:00', '+08:00'],
] as const) {
  test(`at ${time} in ${timezone} the filters go by the days that people see`, async (t) => {
    const app = await openApp(t, { timezone, time: `${TODAY}T${time}:00${offset}` });
    const { page } = app;
    const demo = await Client.of(app.url, 'demo');
    const team = (await demo.call('helpdesk.team', 'create', [{ name: 'Turnos' }])) as number;
    for (const moment of TIMES) {
      await demo.call('sale.order', 'create', [{ name: moment, partner_id: 382, date_order: moment }]);
      const ticket = { name: moment, team_id: team, date: moment, date_deadline: moment };
      await demo.call('helpdesk.ticket', 'create', [ticket]);
    }

    await openAs(app, 'demo', '/app/sales/quotations');
    await page.locator('app-search-box:visible input').fill('2026-11-');
    await page.locator('app-search-box:visible input').press('Enter');
    await chooseInToolbar(page, 'Filtrar', 'Hoy');
    // In Guayaquil 04:59 on the 19th belongs here, but 04:59 on the 18th does not.
    assert.deepEqual(
      await listed(page, 'order-card'),
      TIMES.filter((moment) => shownDay(moment, timezone) === TODAY),
    );

    await app.open(`/app/helpdesks/tickets/${team}`);
    for (const [filter, belongs] of [
      ['Hoy', (day: string) => day === TODAY],
      ['Tickets Planificados', (day: string) => day > TODAY],
      ['Tickets Atrasados', (day: string) => day < TODAY],
    ] as const) {
      await chooseInToolbar(page, 'Filtrar', filter);
      assert.deepEqual(
        await listed(page, 'ticket-card'),
        TIMES.filter((moment) => belongs(localDay(moment, timezone))),
      );
    }
  });
}

test("a task is as late on its project's card as in its own list, whatever the account's time zone", async (t) => {
  const app = await openApp(t, { timezone: 'Pacific/Kiritimati' });
  const { page } = app;
  const demo = await Client.of(app.url, 'demo');
  const project = (await demo.call('project.project', 'create', [{ name: 'Turnos' }])) as number;
  // Where it is the 19th, the tasks of the 17th and 18th are late and the third is not, hence 2 in
  // both places.
  for (const date_deadline of ['2026-11-17', TODAY, '2026-11-19'])
    await demo.call('project.task', 'create', [{ name: date_deadline, project_id: project, date_deadline }]);
  await openAs(app, 'demo', '/app/projects');
  await page.locator('app-search-box:visible input').fill('Turnos');
  await page.locator('app-search-box:visible input').press('Enter');
  // There it is the next day already.
  await page.locator('project-card').getByText('2 Tareas atrasadas').waitFor();
  await app.open(`/app/projects/tasks/${project}`);
  await chooseInToolbar(page, 'Filtrar', 'Tareas atrasadas');
  await page.getByText('1 - 2 / 2').waitFor();
});
