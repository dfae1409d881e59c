/*
 * Checks that a member with few rights neither learns of hidden fields and foreign records nor
 * writes in another's name. Requests run as ANA against a whole application, mostly through
 * callMethod as a client's call would. Where an answer should merely lack something, DEMO often
 * asks the same and must get it, which shows that the rights make the difference and not the data.
 * Records that a case needs are made beforehand in a trusted environment, and the application is
 * restored before each test.
 */
import assert from 'node:assert/strict';
import { beforeEach, describe, test } from 'node:test';
import { Application } from './application.ts';
import { areas } from './areas/areas.ts';
import { addToCart } from './areas/shop/cart.ts';
import { paymentInfo } from './areas/shop/checkout.ts';
import type { Exchange } from './http/routes.ts';
import { callMethod } from './orm/calls.ts';
import { AccessError, UserError } from './orm/errors.ts';
import type { Value, Values } from './orm/values.ts';

const [DEMO, ANA] = [2, 3];
/**
 * Calls run under the user ids above, but fields such as partner_id and author_id hold these
 * partner ids. A mix-up would make a case test the wrong person.
 */
const [DEMO_PARTNER, ANA_PARTNER] = [102, 103];
const app = new Application({ pollSeconds: 1 }, areas);
beforeEach(() => app.restore());

type Asked = [model: string, method: string, args: Value[], context?: Values];
/**
 * Each request is one step of the store, so one that throws leaves none of its writes behind. The
 * context carries the default_ values that some cases rely on.
 */
const ask = (uid: number, [model, method, args, context]: Asked): Value =>
  app.store.atomic(() => callMethod(app.env(uid, context), model, method, args, {})) as Value;
const asAna = (...asked: Asked): Value => ask(ANA, asked);
/**
 * Makes what a case needs without going through callMethod, even what ANA couldn't send herself,
 * such as a message whose author is DEMO.
 */
const made = (model: string, values: Values): number => app.env(ANA).trust().model(model).create(values).id;

function cartLine(): { line: number; cart: number } {
  const env = app.env(ANA);
  const line = addToCart(env, env.model('product.product').search()[0], 1);
  return { line: line.id, cart: line.number('order_id') };
}

describe('a member without rights learns nothing of a hidden field', () => {
  // A filter, a sort or a grouping tells of a field even when the answer doesn't hold it: the
  // users whose password matches "d" give away a letter. So these calls must throw, and leaving
  // the field out wouldn't do.
  const cases: Asked[] = [
    ['res.users', 'read_group', [[], ['password'], ['password']]],
    ['res.users', 'search', [[], 0, 5, 'password']],
    ['res.partner', 'search', [[['user_ids.password', 'like', 'd']]]],
    ['res.users', 'name_search', ['', [['signup_token', '!=', false]]]],
    ['product.template', 'read_group', [[], ['standard_price'], ['standard_price']]],
    ['product.product', 'search', [[['standard_price', '>', 5]]]],
    ['product.product', 'search', [[], 0, 5, 'standard_price desc']],
  ];
  for (const asked of cases) test(JSON.stringify(asked), () => assert.throws(() => ask(ANA, asked), UserError));

  // Here the field is only part of what is to be returned, directly or behind a link. The call
  // must succeed for ANA too, with the field left out.
  const reads: Asked[] = [
    ['product.product', 'search_read', [[], [], 0, 1]],
    ['product.template', 'read_group', [[], ['type', 'standard_price'], ['type']]],
    ['res.users', 'read_jsonify', [[ANA], [{ company_id: [{ partner_id: ['credit'] }] }]]],
    ['product.product', 'read_jsonify', [[501], [{ product_tmpl_id: ['standard_price'] }]]],
  ];
  for (const asked of reads) {
    test(JSON.stringify(asked), () => {
      // DEMO must see the field first. Otherwise a misspelt name or a record without it would let
      // the check on ANA pass for nothing.
      assert.match(JSON.stringify(ask(DEMO, asked)), /"standard_price"|"credit"/);
      assert.doesNotMatch(JSON.stringify(ask(ANA, asked)), /"standard_price"|"credit"/);
    });
  }
});

describe('nor of a foreign record', () => {
  // Her own partner is left out because she may find her own records through it. What remains is
  // foreign, so the right answer for her is an empty list.
  const others = ['id', '!=', ANA_PARTNER];
  // She organizes the second event herself.
  const foreign = [
    ['partner_id', '!=', ANA_PARTNER],
    ['event_id', '!=', 2],
  ];
  // No invoice is returned by the first three, but a partner in the answer would already tell that
  // it has one. The rights must therefore hold for the records that a condition passes through,
  // and not just for those it returns.
  const cases: Asked[] = [
    ['res.partner', 'search', [[others, ['invoice_ids.amount_total', '>', 0]]]],
    ['res.partner', 'search', [[others, ['invoice_ids', 'ilike', '0']]]],
    ['res.partner', 'name_search', ['', [others, ['invoice_ids', '!=', false]]]],
    ['event.registration', 'search_read', [foreign, ['email']]],
    ['event.registration', 'read_group', [foreign, ['email'], ['email']]],
    [
      'event.event',
      'search',
      [
        [
          ['id', '!=', 2],
          ['registration_ids.partner_id', '!=', ANA_PARTNER],
        ],
      ],
    ],
  ];
  for (const asked of cases) {
    test(JSON.stringify(asked), () => {
      assert.notDeepEqual(ask(DEMO, asked), []);
      assert.deepEqual(ask(ANA, asked), []);
    });
  }

  test('by a message of her own that answers it', () => {
    const parent_id = made('mail.message', { model: 'crm.lead', res_id: 1, body: 'Hush', author_id: DEMO_PARTNER });
    // The reply is hers, so she may find it, but the condition below looks at the message it
    // answers, which hangs on a lead that she can't read.
    made('mail.message', { author_id: ANA_PARTNER, parent_id });
    assert.deepEqual(asAna('mail.message', 'search', [[['parent_id.body', 'ilike', 'Hush']]]), []);
  });

  test('by the fields that the checkout is asked for', () => {
    const env = app.env(ANA);
    // Set on the record directly, as the server's own code does, since the same link sent by a
    // client would be refused. The checkout must then hide what the order already holds.
    env.record('sale.order', cartLine().cart)?.set({ opportunity_id: 1 });
    const params = { fields: { website_sale_order: [{ opportunity_id: ['name'] }] } };
    const [order] = paymentInfo({ env, params } as unknown as Exchange)['website_sale_order'] as Values[];
    assert.deepEqual(order['opportunity_id'], []);
  });
});

describe('she is refused', () => {
  // A function, like the others below that make or look up records: the body of describe runs
  // before beforeEach, so a record made here at once wouldn't outlast the restore.
  const post = (): number => made('wall.news', { author_id: ANA_PARTNER });
  const onLead = { name: 'x', res_model: 'crm.lead', res_id: 1 };
  const cart = { partner_id: DEMO_PARTNER, is_cart: true };
  const admin = (): number =>
    app
      .env(ANA)
      .model('generic.group.member.role')
      .search([['is_admin', '=', true]])[0].id;
  const foreignGroup = (): number => app.env(DEMO).trust().model('generic.group').create({ name: 'Foreign' }).id;
  // Some cases come twice, with the value sent in the record and then as a default_ entry of the
  // context, because sentNew has to hold both to the same rules. In the last one the wizard is
  // DEMO's, and a wizard's records are open to their creator alone.
  const cases: Record<string, () => unknown> = {
    'a post in another’s name': () => asAna('wall.news', 'create', [{ author_id: DEMO_PARTNER }]),
    'giving her post to another': () => asAna('wall.news', 'write', [[post()], { author_id: DEMO_PARTNER }]),
    'a request in another’s name': () => asAna('network.order', 'create', [{ partner_id: DEMO_PARTNER }]),
    'a service of a foreign business': () =>
      asAna('product.template', 'create', [{ name: 'x', generic_group_id: foreignGroup() }]),
    'a business that nobody looked at': () => asAna('generic.group', 'create', [{ name: 'x' }]),
    'answers for a form that isn’t hers': () => asAna('crm.lead', 'onchange', [[], { partner_id: 301 }, 'partner_id']),
    'a cart for another': () => asAna('sale.order', 'create', [cart]),
    'the same by the context': () =>
      asAna('sale.order', 'create', [{ partner_id: DEMO_PARTNER }], { default_is_cart: true }),
    'giving her cart to another': () => asAna('sale.order', 'write', [[cartLine().cart], cart]),
    'her own price in the cart': () => asAna('sale.order.line', 'write', [[cartLine().line], { price_unit: 0 }]),
    'a seat at an event that she didn’t book': () =>
      asAna('event.registration', 'create', [{ event_id: 1, state: 'open' }]),
    'a file on a record that she can’t read': () => asAna('ir.attachment', 'create', [onLead]),
    'moving her file there': () => asAna('ir.attachment', 'write', [[made('ir.attachment', {})], onLead]),
    'a link that would name such a record': () => asAna('calendar.event', 'create', [{ name: 'x', opportunity_id: 1 }]),
    'the same link by the context': () =>
      asAna('calendar.event', 'create', [{ name: 'x' }], { default_opportunity_id: 1 }),
    'the lead of a group, named by the context': () =>
      asAna('generic.group.member', 'create', [{ user_id: ANA, role_id: admin() }], {
        default_generic_group_id: foreignGroup(),
      }),
    'a wizard that is for sellers': () => asAna('crm.lead.lost', 'create', [{}]),
    'another’s wizard': () =>
      asAna('mail.compose.message', 'read', [ask(DEMO, ['mail.compose.message', 'create', [{}]])]),
  };
  // Only an AccessError counts. A case that fails for another reason, such as a malformed value,
  // fails the test too.
  for (const [name, attempt] of Object.entries(cases)) test(name, () => assert.throws(attempt, AccessError));
});

test("a member answers no message that she can't read, whose pair would name it", () => {
  const parent_id = made('mail.message', { model: 'crm.lead', res_id: 1, subject: 'Hush', author_id: DEMO_PARTNER });
  const chat = app
    .env(ANA)
    .model('mail.channel.partner')
    .search([['partner_id', '=', ANA_PARTNER]])[0]!;
  const post = (more: Values) =>
    callMethod(app.env(ANA), 'mail.channel', 'message_post', [[chat.number('channel_id')]], { body: 'Hola', ...more });
  // Answering a message of her own works, so the refusal below is due to the parent she can't read
  // and not to the use of parent_id as such.
  assert.ok(post({ parent_id: post({}) as Value }));
  assert.throws(() => post({ parent_id }), AccessError);
});
