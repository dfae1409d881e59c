/*
 * Exercises reservations and event management over HTTP against one running server, with two
 * users: demo, who manages events and the website, and ana, an ordinary member. The helpers of the
 * first group build the numbered form fields that the registration route reads, and look up the
 * resulting states as demo. The tests name events, tickets and users by fixed ids, so they depend
 * on the reset before each test.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, describe, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import type { Values } from '../../orm/values.ts';

let server: RunningServer;
let demo: Client;
let ana: Client;

before(async () => {
  server = await startServer({ testing: true });
  // Promise.all keeps the order of the logins, so each client lands in its own variable.
  [demo, ana] = await Promise.all(['demo', 'ana'].map((login) => Client.of(server.url, login)));
});
after(() => server.close());
// Without the reset, registrations and carts of one test would be counted in the next.
beforeEach(() => demo.form('/test/reset'));

describe('registrations', () => {
  // Gives keys such as "1-name" and "1-ticket_id", each value as JSON. The quotes in the name show
  // that it survives the encoding.
  const attendee = (number: number, ticket: number): Values =>
    Object.fromEntries(
      Object.entries({ name: 'Ana "L"', email: 'ana@velquin.example', phone: '', ticket_id: ticket }).map(
        ([key, value]) => [`${number}-${key}`, JSON.stringify(value)],
      ),
    );
  // Each further argument is one attendee's ticket, so register(1, 1, 1, 2) asks event 1 for two
  // seats of ticket 1 and one of ticket 2. Numbers start at 1 because the route starts counting
  // there.
  const register = (event: number, ...tickets: number[]): Promise<Values> =>
    ana.form(
      `/app/event/${event}/registration/confirm`,
      Object.assign({}, ...tickets.map((ticket, index) => attendee(index + 1, ticket))) as Values,
    );
  // Filtering by the attendee's name leaves out registrations that the event had before.
  const states = async (event: number): Promise<unknown[]> => {
    const domain = [
      ['event_id', '=', event],
      ['name', '=', 'Ana "L"'],
    ];
    const found = (await demo.call('event.registration', 'search_read', [domain, ['state']])) as Values[];
    return found.map(({ state }) => state);
  };

  test('without a price count at once', async () => {
    assert.deepEqual(await register(2, 4, 4), { checkout: false });
    // 'open' takes both a ticket without a cart line and an event that confirms by itself.
    assert.deepEqual(await states(2), ['open', 'open']);
  });

  test('with a price wait in the cart, and fall with their line', async () => {
    // Three attendees with two different tickets make two cart lines, but three registrations.
    assert.deepEqual(await register(1, 1, 1, 2), { checkout: true });
    const { website_sale_order: orders } = (await ana.rpc('/app/cart_info')) as Values;
    const [{ amount_total: total, website_order_line: lines }] = orders as Values[];
    assert.equal(total, 24);
    assert.deepEqual(await states(1), ['draft', 'draft', 'draft']);
    // The cart may not raise the line from two seats to three. Setting it to 0 removes it and
    // cancels its two registrations, while the one of the other ticket stays a draft.
    await assert.rejects(ana.rpc('/shop/cart/update_json', { line_id: (lines as Values[])[0]['id'], set_qty: 3 }));
    await ana.rpc('/shop/cart/update_json', { line_id: (lines as Values[])[0]['id'], set_qty: 0 });
    assert.deepEqual(await states(1), ['cancel', 'cancel', 'draft']);
  });

  test('end when the seats are taken, the sale is over or the ticket belongs elsewhere', async () => {
    // Seventeen seats of one ticket are asked for at once. They are counted before any is created,
    // which is why the last check finds none.
    await assert.rejects(register(6, ...new Array<number>(17).fill(10)));
    await assert.rejects(register(18, 23));
    // Ticket 1 is one of event 1, as the test above uses it, so event 2 does not find it among its
    // own.
    await assert.rejects(register(2, 1));
    assert.deepEqual(await states(6), []);
  });

  test('are refused for an event that is cancelled, over, unpublished or full', async () => {
    await assert.rejects(register(22, 26), /cancel/);
    // The message comes in the user's language, so the pattern takes the Spanish or the English
    // wording.
    await assert.rejects(register(30, 35), /terminó|over/);
    await demo.call('event.event', 'write', [[102], { website_published: false }]);
    await assert.rejects(register(102, 107), /no such event/);
    // The maximum counts only while the availability is 'limited'. Two seats against a maximum of
    // 1 are refused with the number left, which the pattern looks for between spaces.
    await demo.call('event.event', 'write', [[103], { seats_availability: 'limited', seats_max: 1 }]);
    await assert.rejects(register(103, 108, 108), / 1 /);
  });

  test('leave neither a seat nor a cart line when one of their tickets is sold out', async () => {
    const cart = await ana.rpc('/app/cart_info');
    // Ticket 101 is handled before ticket 103 turns out to have 0 seats left, so its registration
    // and any cart line must be undone along with the failed request.
    await assert.rejects(register(101, 101, 103), / 0 /);
    assert.deepEqual(await states(101), []);
    assert.deepEqual(await ana.rpc('/app/cart_info'), cart);
  });
});

describe('management', () => {
  // The least an event needs, far enough in the future not to be over.
  const fair = { name: 'Feria', date_begin: '2040-03-01 10:00:00', date_end: '2040-03-01 12:00:00' };
  const read = async (id: unknown, ...fields: string[]): Promise<Values> =>
    ((await demo.call('event.event', 'read', [[id as number], fields])) as Values[])[0];
  const press = (who: Client, method: string, id = 101) => who.call('event.event', method, [[id]]);

  test('a new event is an unpublished draft of the current group, in the country of its place', async () => {
    // The state, the publication and the group sent here must all be overruled by create; the
    // address is kept, and decides the country.
    const sent = { ...fair, state: 'confirm', website_published: true, generic_group_id: 30, address_id: 255 };
    const id = await demo.call('event.event', 'create', [sent]);
    const event = await read(id, 'state', 'website_published', 'generic_group_id', 'country_id', 'event_ticket_ids');
    const [user] = (await demo.call('res.users', 'read', [[2], ['current_generic_group_id']])) as Values[];
    assert.deepEqual([event['state'], event['website_published']], ['draft', false]);
    assert.deepEqual(event['generic_group_id'], user['current_generic_group_id']);
    assert.equal((event['country_id'] as number[])[0], 157);
    // An event sent without tickets gets one by default, whereas an explicit empty list, as below,
    // stays empty.
    assert.equal((event['event_ticket_ids'] as number[]).length, 1);
    const bare = await demo.call('event.event', 'create', [{ ...fair, event_ticket_ids: [] }]);
    assert.deepEqual((await read(bare, 'event_ticket_ids'))['event_ticket_ids'], []);
  });

  test('refuses an end before the start, and the deletion of a ticket that was reserved', async () => {
    await assert.rejects(demo.call('event.event', 'create', [{ ...fair, date_end: '2040-03-01 09:00:00' }]));
    // The command 2 deletes the ticket with the id 103, which a registration still refers to.
    await assert.rejects(demo.call('event.event', 'write', [[101], { event_ticket_ids: [[2, 103, false]] }]));
  });

  test('is for members only in a group where their role grants it', async () => {
    assert.ok(await ana.call('event.event', 'create', [fair]));
    // Moves ana, whose id is 3, into a group where her role does not make her an event manager.
    // Event 101 is not her own either, so the buttons fail as well.
    await ana.call('res.users', 'change_current_generic_group', [[3], 102]);
    await assert.rejects(ana.call('event.event', 'create', [fair]), /\(event.event\)/);
    for (const method of ['website_publish_button', 'button_done', 'button_cancel']) {
      await assert.rejects(press(ana, method), /\(event.event\)/);
    }
  });

  test('publishes by the button only for those who do not manage the website', async () => {
    const isPublished = async (id: unknown) => (await read(id, 'website_published'))['website_published'];
    const own = Number(await ana.call('event.event', 'create', [fair]));
    await press(ana, 'website_publish_button', own);
    assert.equal(await isPublished(own), true);
    // For demo the button only answers with an action and leaves the event published; the website
    // route is what switches it.
    const answer = (await press(demo, 'website_publish_button', own)) as Values;
    assert.deepEqual([answer['type'], await isPublished(own)], ['ir.actions.act_url', true]);
    await demo.rpc('/website/publish', { id: own, object: 'event.event' });
    assert.equal(await isPublished(own), false);
    await assert.rejects(ana.rpc('/website/publish', { id: 101, object: 'event.event' }), /\(event.event\)/);
  });

  test('moves an event through its states, and cancels its registrations with it', async () => {
    // Confirming fails because the event is not a draft. As cancelling it works next, it must
    // begin as 'confirm'.
    await assert.rejects(press(demo, 'button_confirm'));
    // The entries run in the order written, each step starting from the state the last one left.
    // Going back to draft does not revive the cancelled registrations, so the expected seats stay
    // 0.
    const walk = { button_cancel: 'cancel', button_draft: 'draft', button_confirm: 'confirm', button_done: 'done' };
    for (const [method, state] of Object.entries(walk)) {
      await press(demo, method);
      assert.deepEqual(await read(101, 'state', 'seats_expected'), { id: 101, state, seats_expected: 0 });
    }
    await assert.rejects(press(demo, 'button_cancel'));
  });
});
