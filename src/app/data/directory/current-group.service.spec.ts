/*
 * Checks how the current group behaves when switches, refreshes and a sign-out overlap. Each test
 * starts from a service that has already read BAKERY, then settles the requests by hand in a
 * chosen order, so that late answers, refusals and queued choices can be told apart.
 */
import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
import { describe, expect, it } from 'vitest';
import { askedServer } from '../../../testing/asked-server';
import { CurrentGroupService, type Membership } from './current-group.service';

const BAKERY: Membership = [1, 'Bakery'];
const CLUB: Membership = [2, 'Club'];
const SCHOOL: Membership = [3, 'School'];
const info = (current: Membership | false) => ({
  user_generic_groups: { current_generic_group: current, allowed_generic_group: [BAKERY, CLUB, SCHOOL] },
});

async function inBakery() {
  const server = askedServer();
  const session = new AbortController();
  const odoo = server.odoo as OdooProvider;
  // Plain requests and model calls land in the same queue, so next() sees both; the signal lets a
  // test end the session.
  const useValue = { ...odoo, sendRequest: odoo.call, session: session.signal };
  TestBed.configureTestingModule({ providers: [{ provide: OdooProvider, useValue }] });
  const groups = TestBed.inject(CurrentGroupService);
  const next = async () => {
    // The service awaits its earlier switches before sending, so a request appears only after
    // pending promise steps. A timer runs after them.
    await new Promise((over) => setTimeout(over));
    return server.next();
  };
  void groups.refresh();
  await (await next())[0]!.answer(info(BAKERY));
  return { groups, next, session };
}

describe('CurrentGroupService', () => {
  it('sends one switch after the other, and the last one chosen holds', async () => {
    const { groups, next } = await inBakery();
    const first = groups.switchTo(CLUB);
    const [running] = await next();
    const later = [groups.switchTo(BAKERY), groups.switchTo(SCHOOL)];
    expect(await next()).toEqual([]);

    await running!.answer(true);
    expect(groups.current_generic_group()).toBe(SCHOOL);
    const sent = await next();
    // BAKERY was overtaken while CLUB ran, so only SCHOOL goes out, with its membership id 3.
    expect(sent.map(({ args }) => args)).toEqual([['res.users', 'change_current_generic_group', [[7], 3]]]);
    await sent[0]!.answer(true);
    expect(await Promise.all([first, ...later])).toEqual([false, false, true]);
    expect(groups.current_generic_group()).toBe(SCHOOL);
  });

  it("tells a refusal and names the server's group again", async () => {
    const { groups, next } = await inBakery();
    // The handler is attached before the refusal arrives and turns it into a plain value to
    // compare.
    const outcome = groups.switchTo(CLUB).catch((refusal) => refusal);
    await (await next())[0]!.fail('No');
    expect(await outcome).toBe('No');
    expect(groups.current_generic_group()).toBe(BAKERY);
  });

  it('lets no older or empty answer undo a switch', async () => {
    const { groups, next } = await inBakery();
    void groups.refresh();
    const [older] = await next();
    void groups.switchTo(CLUB);
    // This refresh waits for the CLUB switch, while the older one was sent before it and may no
    // longer set the current group.
    void groups.refresh();
    await (await next())[0]!.answer(true);
    await older!.answer(info(BAKERY));
    await (await next())[0]!.answer(info(false));
    expect(groups.current_generic_group()).toBe(CLUB);
  });

  it('keeps and sends nothing of a user who has signed out', async () => {
    const { groups, next, session } = await inBakery();
    void groups.switchTo(CLUB);
    const [running] = await next();
    const waiting = groups.switchTo(SCHOOL);
    // Aborting clears the wanted choice at once, so the failing switch resolves to false and the
    // waiting one is never sent.
    session.abort();
    await running!.fail('The stay has ended.');
    expect(await waiting).toBe(false);
    expect(await next()).toEqual([]);
    expect([groups.current_generic_group(), groups.allowed_generic_group()]).toEqual([undefined, []]);
  });
});
