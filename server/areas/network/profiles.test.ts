/*
 * Drives a running server through three clients with different rights, and checks what each may do
 * to groups, members, pictures and services. The results of writes are mostly read back through
 * the demo client, whoever made them, so a test sees what was stored and not just the writer's
 * answer.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import type { Values } from '../../orm/values.ts';

let server: RunningServer;
let demo: Client;
let ana: Client;
/** A member who administers nothing. */
let jorge: Client;

before(async () => {
  server = await startServer({ testing: true });
  [demo, ana, jorge] = await Promise.all(
    ['demo', 'ana', 'jorge.penaranda'].map((login) => Client.of(server.url, login)),
  );
});
after(() => server.close());
// The tests write to one shared server, so each starts from reset data; the one on adding a
// member, for instance, needs user 40 to be in no group yet.
beforeEach(() => demo.form('/test/reset'));

const read = async (model: string, id: unknown, fields: string[]): Promise<Values> =>
  ((await demo.call(model, 'read', [[id as number], fields])) as Values[])[0];
const picture = async (path: string) => (await fetch(`${server.url}/web/image/${path}`)).text();

test("the checks answer for the session's user, whoever the address names", async () => {
  assert.deepEqual(await jorge.form('/app/user/2/is_admin/1'), { status: true, is_admin: false });
  assert.deepEqual(await demo.form('/app/user/6/is_admin/1'), { status: true, is_admin: true });
  assert.deepEqual(await jorge.form('/app/user/4/is_member/1'), { status: true, is_member: true });
  assert.deepEqual(await jorge.form('/app/user/4/is_member/2'), { status: true, is_member: false });
  // A group that does not exist gives no is_admin at all, which deepEqual tells apart from false.
  assert.deepEqual(await demo.form('/app/user/2/is_admin/9999'), { status: false });
});

test("a group's gallery comes with its pictures", async () => {
  const fields = { items: [{ gallery_ids: [{ image_ids: ['name'] }] }] };
  const { items } = await demo.form('/app/generic_groups/group', { search: [['id', '=', 36]], fields });
  const [group] = items as { gallery_ids: { image_ids: Values[] }[] }[];
  assert.equal(group.gallery_ids[0].image_ids.filter(({ name }) => name).length, 3);
});

test('an administrator adds a member once, who is a professional then', async () => {
  // The values come last, so each refusal below changes a single part of a request that is
  // otherwise valid.
  const add = (who: Client, values: Values = {}) =>
    who.rpc('/website_request/members/add', { ggi: 1, members: '40', rol: '9', ...values });
  const listed = async () => (await demo.form('/app/members', { search: [['id', '=', 40]] }))['search_count'];
  await assert.rejects(add(jorge), /administradores/);
  await assert.rejects(add(demo, { ggi: 2 }), /administradores/);
  await assert.rejects(add(demo, { members: '9999' }), /no existe/);
  await assert.rejects(add(demo, { rol: '9999' }), /no existe/);
  // None of the four refused requests may have left a membership behind; the valid one then takes
  // the count from 0 to 1.
  assert.equal(await listed(), 0);
  await add(demo);
  assert.equal(await listed(), 1);
  await assert.rejects(add(demo), /ya es miembro/);
});

test('a view is counted, and a saved picture shows at every address of the person', async () => {
  const { views } = await read('res.partner', 105, ['views']);
  await ana.call('res.partner', 'set_app_viewed', [[105]]);
  assert.equal((await read('res.partner', 105, ['views']))['views'], Number(views) + 1);

  await ana.call('res.partner', 'write', [[103], { image: btoa('new') }]);
  // The picture is written on the partner and read through the user as well. The content is the
  // plain text "new", so each size must return exactly these three letters.
  for (const path of ['res.partner/103/image_small/48x48', 'res.users/3/image/48x48', 'res.users/3/image_medium']) {
    assert.equal(await picture(path), 'new', path);
  }
});

test('a state of another country founds nothing', async () => {
  const group = { entity_name: 'a', entity_description: 'b', entity_country: 63, entity_state: 484 };
  await assert.rejects(ana.form('/app/company/create', group), /another country/);
});

test("a service goes to the context's group or the current one, for its administrators only", async () => {
  // With a group the context names it as the default; without one the context is empty and the
  // server has to choose the group.
  const create = (who: Client, group?: number, values: Values = {}) =>
    who.call(
      'product.template',
      'create',
      [{ name: 'x', website_published: true, ...values }],
      group ? { default_generic_group_id: group } : {},
    );
  const made = async (id: unknown) => {
    const { generic_group_id, date_published } = await read('product.template', id, [
      'generic_group_id',
      'date_published',
    ]);
    // A group may come as a list that starts with its id, or as false when there is none;
    // flattening makes the first element comparable in both cases.
    return [[generic_group_id].flat()[0], !!date_published];
  };
  assert.deepEqual(await made(await create(ana, 37)), [37, true]);
  assert.deepEqual(await made(await create(ana)), [1, true]);
  // Without a group the product gets no publication date, although website_published is sent as
  // true here too.
  assert.deepEqual(await made(await create(demo)), [false, false], 'a product of the ERP');
  await assert.rejects(create(demo, 2), /permiso/);
  await assert.rejects(create(jorge), /permiso/);
  // The group is one she may offer in, as shown above, so it is the price with a comma that is
  // refused.
  await assert.rejects(create(ana, 37, { list_price: '12,5' }), /Invalid value/);
});
