/*
 * Tests the sales area from outside, through HTTP calls to one running server. Two clients share
 * it: `demo`, who may work on leads, and `ana`, whom the tests expect to be refused there. The
 * fixed ids and amounts belong to the test data, which is reset before each test, so no test may
 * build on what another has made.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import { toId, valuesOf, type Value, type Values } from '../../orm/values.ts';

let server: RunningServer;
let demo: Client;
let ana: Client;

// The clients need the server's URL, so they can only start once it is up.
before(async () => {
  server = await startServer({ testing: true });
  [demo, ana] = await Promise.all([Client.of(server.url, 'demo'), Client.of(server.url, 'ana')]);
});
after(() => server.close());
beforeEach(() => demo.form('/test/reset'));

const CONVERSION = 'crm.lead2opportunity.partner';
/**
 * The name is a default: it comes before the spread, so a test may pass its own.
 */
const add = (values: Values): Promise<Value> => demo.call('crm.lead', 'create', [{ name: 'Rye', ...values }]);
const write = (id: Value, values: Values): Promise<Value> => demo.call('crm.lead', 'write', [[id], values]);
const all = async (model: string, fields: string[], domain: Value[] = []): Promise<Values[]> =>
  (await demo.call(model, 'search_read', [domain, fields])) as Values[];
const howMany = (model: string, domain: Value, who = demo): Promise<Value> => who.call(model, 'search_count', [domain]);
const press = (model: string, method: string, id: Value, context: Values = {}): Promise<Value> =>
  demo.rpc('/web/dataset/call_button', { model, method, args: [[id], context], domain_id: null });

/** The values of the fields, a many-to-one as its id. */
async function read(id: Value, fields: string, model = 'crm.lead'): Promise<Value[]> {
  // The values come back in the order of the names, ready to compare with a plain array. Any array
  // is taken for a many-to-one, so this does not suit fields that hold lists.
  const [record] = (await demo.call(model, 'read', [[id], fields.split(' ')])) as Values[];
  return fields.split(' ').map((name) => (Array.isArray(record[name]) ? toId(record[name]) : record[name]));
}

async function convert(lead: Value, who = demo): Promise<Value> {
  const context = { active_id: lead, active_ids: [lead] };
  // Goes the way a form does: fetch the defaults, create the wizard from them, press its button.
  // The context names the lead in all three calls.
  const values = await who.call(CONVERSION, 'default_get', [['name', 'action', 'partner_id', 'user_id']], context);
  return press(CONVERSION, 'action_apply', await who.call(CONVERSION, 'create', [values], context), context);
}

test('a lead starts with its salesperson in the first stage, follows its stages and is won', async () => {
  const id = await add({});
  assert.deepEqual(await read(id, 'type user_id team_id company_id stage_id probability'), ['lead', 2, 1, 2, 1, 10]);
  // Only the stage is written here, so its own 60 comes along; the next write names 33 as well,
  // and that stays.
  await write(id, { stage_id: 4 });
  assert.deepEqual(await read(id, 'probability'), [60]);
  await write(id, { stage_id: 5, probability: 33 });
  // One value beyond each limit. The refusal has "100" in every language, so the pattern does not
  // depend on the user's.
  for (const probability of [150, -1]) await assert.rejects(write(id, { probability }), /100/);
  // The check reads the probability from the lead after it is set, so finding 33 here shows that a
  // refused write is undone.
  assert.deepEqual(await read(id, 'probability'), [33]);
  await demo.call('crm.lead', 'action_set_won', [[id]]);
  assert.deepEqual(await read(id, 'stage_id probability'), [6, 100]);
});

test('a conversion links a known customer, creates a named one, and happens once', async () => {
  // The address is that of customer 302 while the company name is not, so the link can only come
  // from the address.
  const known = await add({ email_from: 'cafe.ventana.azul@velquin.example', partner_name: 'Another name' });
  // The answer points to the same id: a lead becomes an opportunity in place, without a new
  // record.
  assert.equal(valuesOf(await convert(known))['res_id'], known);
  assert.deepEqual(await read(known, 'type partner_id'), ['opportunity', 302]);
  await assert.rejects(convert(known), /iniciativa|lead/);

  const named = await add({ partner_name: 'Mill', contact_name: 'Miller', email_from: 'miller@velquin.example' });
  await convert(named);
  // A contact name together with a company name makes two partners, the person on the lead and the
  // company as its parent.
  const [person] = await read(named, 'partner_id');
  const [name, email, company] = await read(person, 'name email parent_id', 'res.partner');
  assert.deepEqual([name, email], ['Miller', 'miller@velquin.example']);
  // The lead names the person, yet the company counts it, because the counter takes in the
  // contacts below a partner.
  assert.deepEqual(await read(company, 'name customer opportunity_count', 'res.partner'), ['Mill', true, 1]);

  const bare = await add({});
  // The refused attempt must leave the lead unconverted, or the next call would fail as a second
  // conversion.
  await assert.rejects(convert(bare, ana), /not allowed|permiso/);
  await convert(bare);
  assert.deepEqual(await read(bare, 'type partner_id'), ['opportunity', false]);
});

test('a lost opportunity keeps its stage and is found only among the archived', async () => {
  const id = await add({ type: 'opportunity', stage_id: 4, probability: 60 });
  await assert.rejects(ana.call('crm.lead.lost', 'create', [{}]), /not allowed/);
  const wizard = await demo.call('crm.lead.lost', 'create', [{ lost_reason_id: 3 }]);
  await press('crm.lead.lost', 'action_lost_reason_apply', wizard, { active_ids: [id] });
  // The probability drops from 60 to 0, but stage 4 remains.
  assert.deepEqual(await read(id, 'active probability stage_id lost_reason'), [false, 0, 4, 3]);
  // A plain search passes over archived records, so it counts 0 although the read above still
  // found the lead.
  assert.equal(await howMany('crm.lead', [['id', '=', id]]), 0);
});

test('a chosen customer brings what it has', async () => {
  const chosen = async (partner_id: number): Promise<Values> => {
    const wanted = { email_from: '1', phone: '1' };
    return valuesOf(
      valuesOf(await demo.call('crm.lead', 'onchange', [[], { partner_id }, 'partner_id', wanted]))['value'],
    );
  };
  const { email_from, phone } = await chosen(302);
  assert.deepEqual([email_from, phone], ['cafe.ventana.azul@velquin.example', '+593 1 555 1302']);
  // Looks for the key and not its value: the answer must leave the address out, not send it empty.
  assert.equal('email_from' in (await chosen(310)), false);
});

test("each of a partner's counters counts what its button lists", async () => {
  const own = (id: Value): Value[] => [['partner_id', 'child_of', id]];
  const answered = async (method: string, id: Value): Promise<Value> =>
    valuesOf(await press('res.partner', method, id))['domain'];
  // `task_count` is left out, since it counts everybody's tasks while its list opens on one's own.
  const lists: Record<string, [string, (id: Value) => Value | Promise<Value>]> = {
    meeting_count: ['calendar.event', (id) => [['partner_ids', 'ilike', id]]],
    opportunity_count: ['crm.lead', (id) => [['type', '=', 'opportunity'], ...own(id)]],
    sale_order_count: ['sale.order', own],
    purchase_order_count: ['purchase.order', own],
    supplier_invoice_count: ['account.invoice', (id) => [['type', '=', 'in_invoice'], ...own(id)]],
    project_count: ['project.project', (id) => answered('action_view_project', id)],
  };
  const partners = await all('res.partner', [...Object.keys(lists), 'total_invoiced'], [['is_company', '=', true]]);
  for (const [counter, [model, domain]] of Object.entries(lists)) {
    const counted = partners.filter((partner) => partner[counter]);
    // Partners with a count of 0 are skipped, so this makes sure that each counter has something
    // to compare.
    assert.ok(counted.length, counter);
    for (const { id, ...partner } of counted)
      assert.equal(await howMany(model, await domain(id)), partner[counter], counter);
  }
  for (const { id, total_invoiced } of partners.filter((partner) => partner['total_invoiced'])) {
    const listed = await all(
      'account.invoice',
      ['type', 'amount_untaxed'],
      (await answered('open_partner_history', id)) as Value[],
    );
    // Refunds count against invoices: 100 invoiced and 30 refunded make 70.
    const amounts = listed.map(({ type, amount_untaxed }) => Number(amount_untaxed) * (type === 'out_refund' ? -1 : 1));
    assert.equal(amounts.reduce((sum, amount) => sum + amount).toFixed(2), Number(total_invoiced).toFixed(2));
  }
});

test("a product's counters count its confirmed orders, each once", async () => {
  const products = await all('product.template', ['sales_count', 'purchase_count']);
  for (const [counter, model, state] of [
    ['sales_count', 'sale.order', 'sale'],
    ['purchase_count', 'purchase.order', 'purchase'],
  ]) {
    assert.ok(products.some((product) => product[counter]));
    for (const product of products) {
      // The search counts orders and not lines, so an order with two lines of one product must add
      // 1 to the counter.
      const domain = [
        ['state', 'in', [state, 'done']],
        ['order_line.product_id.product_tmpl_id', '=', product['id']],
      ];
      assert.equal(await howMany(model, domain), product[counter]);
    }
  }
});

test('who sells nothing sees only the meetings that they own or take part in', async () => {
  // Each leading `|` joins two terms, so two of them make one "or" of the three conditions.
  const own = await howMany('calendar.event', [
    '|',
    '|',
    ['partner_ids', 'in', [103]],
    ['user_id', '=', 3],
    ['create_uid', '=', 3],
  ]);
  assert.equal(await howMany('calendar.event', [], ana), own);
  // The number must lie between none and all, or the equality above would also hold for a rule
  // that hides or shows everything.
  assert.ok(Number(own) > 0 && Number(own) < Number(await howMany('calendar.event', [])));
});
