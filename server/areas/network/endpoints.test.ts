/*
 * Exercises the directory's endpoints over HTTP: paged lists, nested fields, what belongs to a
 * member, votes, following, founding a group and the search. Two clients, demo and ana, share one
 * server, and a post to the reset address precedes each test, since several of them write and
 * others count on fixed ids and totals. Replies carry their records under the names chosen in the
 * request's fields, mostly "items", which the two small helpers unpack.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, describe, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import type { Value, Values } from '../../orm/values.ts';

let server: RunningServer;
let demo: Client;
let ana: Client;

before(async () => {
  server = await startServer({ testing: true });
  [demo, ana] = await Promise.all(['demo', 'ana'].map((login) => Client.of(server.url, login)));
});
after(() => server.close());
beforeEach(() => demo.form('/test/reset'));

const itemsOf = (reply: Value): Values[] => (reply as Values)['items'] as Values[];
const ids = (reply: Value): unknown[] => itemsOf(reply).map(({ id }) => id);

describe('a list of the directory', () => {
  const fields = { items: ['display_name'], pager: [] };

  test('comes in pages, with the number of all matches', async () => {
    // With steps of 10, the 24 companies fill pages of 10, 10 and 4. A page past the end is empty
    // and does not repeat the last one.
    const page = (number: number): Promise<Values> =>
      demo.form('/app/generic_groups/company', { search: [], fields, sorting: 'views_desc', page: number, step: 10 });
    const [first, last, beyond] = [await page(1), await page(3), await page(4)];
    assert.deepEqual(first['pager'], { total: 24, page_count: 3 });
    assert.equal(first['search_count'], 24);
    assert.deepEqual([ids(first).length, ids(last).length, ids(beyond).length], [10, 4, 0]);
    // The 10 ids of the first page and the 4 of the last make 14 different ones, so the two pages
    // do not overlap.
    assert.equal(new Set([...ids(first), ...ids(last)]).size, 14);
  });

  // Most searches ask for ids of which some must drop out: 25 is a club, so the company list
  // answers 1 and 2. The first case sends its ids as text, which must match as well. In the
  // fourth, the leading bar joins just the two terms after it, and the specialization then narrows
  // both, which leaves nothing.
  const cases: [path: string, search: Value[], found: number[]][] = [
    ['generic_groups/company', [['id', 'in', ['1', '2', '25']]], [1, 2]],
    ['generic_groups/club', [['id', 'in', [1, 2, 25]]], [25]],
    ['generic_groups/group', [['id', 'in', [43, 44]]], [43]],
    ['generic_groups/company', ['|', ['id', '=', 3], ['id', '=', 4], ['specialization_ids.id', 'in', [1]]], []],
    ['members', [['id', 'in', [2, 39]]], [2]],
    ['services', [['id', 'in', [1, 30, 31]]], [1]],
    ['events', [['id', 'in', [1, 13]]], [1]],
  ];
  // Makes a separate test of each case, with path and search in its title, so that a failure names
  // its case.
  for (const [path, search, found] of cases) {
    test(`holds its own kind only: ${path} ${JSON.stringify(search)}`, async () => {
      assert.deepEqual(ids(await ana.form(`/app/${path}`, { search, fields, sorting: 'id' })), found);
    });
  }

  test("shows a group's unpublished services to those who administer it", async () => {
    const id = await ana.call('product.template', 'create', [{ name: 'Pan de muerto', website_published: false }]);
    const search = [['id', '=', id]];
    // This person belongs to no group, while ana made the service; both send the same search.
    const stranger = await Client.of(server.url, 'pedro.naranjo');
    const found = [stranger, ana].map(async (who) => ids(await who.form('/app/services', { search, fields })));
    assert.deepEqual(await Promise.all(found), [[], [id]]);
  });

  test('sorts by several keys', async () => {
    // The suffix _desc turns a key around, and a bare key ascends. Fifty to a page is more than
    // the 24 companies, so the whole list is compared.
    const wanted = { fields: { items: ['likes', 'dislikes'] }, sorting: 'likes_desc,dislikes', step: 50 };
    const reply = await demo.form('/app/generic_groups/company', wanted);
    const keys = itemsOf(reply).map(({ likes, dislikes }) => [Number(likes), Number(dislikes)]);
    // The copy made by toSorted matters: sorting in place would compare the list with itself and
    // pass in any order.
    assert.deepEqual(
      keys,
      keys.toSorted((a, b) => b[0] - a[0] || a[1] - b[1]),
    );
  });
});

test('nested fields: ids always, a list for each relation, the last of a repeated entry', async () => {
  // Asks for relations in different ways at once. A bare name gives the pair of id and name, as
  // for the country, while a name with a list gives a list of records, even for a single relation
  // such as the partner. The sessions are asked for twice, and the later entry replaces the
  // earlier one.
  const spec = [
    { session_ids: [] },
    { partner_id: ['name'] },
    { state_id: [] },
    'country_id',
    { session_ids: ['day'] },
    { member_ids: [{ user_id: ['partner_id'] }] },
  ];
  const reply = await demo.form('/app/generic_groups/club', { search: [['id', '=', 25]], fields: { items: spec } });
  const [club] = itemsOf(reply);
  assert.deepEqual(club['partner_id'], [{ id: 225, name: 'Cámara de Panaderos del Litoral' }]);
  assert.deepEqual(club['country_id'], [63, 'Ecuador']);
  // The empty list brings fields that nobody named, here the code.
  assert.equal((club['state_id'] as Values[])[0]['code'], 'G');
  // Just the id and the day are left, which shows that the earlier, empty entry for sessions no
  // longer counts.
  assert.deepEqual((club['session_ids'] as Values[])[0], { id: 1, day: 'wednesday' });
  assert.deepEqual((club['member_ids'] as Values[])[0]['user_id'], [
    { id: 2, partner_id: [102, 'María Fernanda Quiñónez'] },
  ]);
});

test('a member is asked for what is linked to them', async () => {
  const items = { items: ['display_name'] };
  assert.deepEqual(ids(await ana.form('/app/member/company', { fields: items, member: 2 })), [1]);
  assert.deepEqual(ids(await ana.form('/app/member/services', { fields: items, member: 2 })), [1, 2, 3]);
  // The wanted fields stand under event_ids here, so the reply uses that name in place of items.
  const { event_ids } = await ana.form('/app/member/events', { fields: { event_ids: ['name'] }, member: 2 });
  assert.deepEqual((event_ids as Values[]).map(({ id }) => id).sort(), [1, 24]);
});

test('the partner search knows names, followed ones, and a single one', async () => {
  const search = (params: Values): Promise<Value> =>
    ana.rpc('/website/app/search/follow', { fields: { items: ['display_name', 'follow_me'] }, ...params });
  // The search may come as JSON text instead of a list.
  assert.deepEqual(ids(await search({ search: '[["id","=",102]]' })), [102]);
  assert.deepEqual(ids(await search({ name: 'maría fernanda' })), [102]);
  const followed = itemsOf(await search({ follow: true, step: 100 }));
  // The length is checked first, because every() holds for an empty list.
  assert.ok(followed.length > 0 && followed.every(({ follow_me }) => follow_me === true));
});

test('a vote is given, replaced and withdrawn', async () => {
  const vote = (type: string, of = ana): Promise<Value> =>
    of.rpc('/votes/set_vote/', { object_id: 43, object_model: 'generic.group', type });
  // Demo's like stays throughout and ana's vote changes around it: her like makes 2 and 0, her
  // dislike replaces it for 1 and 1, and the same dislike again withdraws it, leaving 1 and 0.
  assert.deepEqual(await vote('like', demo), { likes: 1, dislikes: 0 });
  assert.deepEqual(await vote('like'), { likes: 2, dislikes: 0 });
  assert.deepEqual(await vote('dislike'), { likes: 1, dislikes: 1 });
  assert.deepEqual(await vote('dislike'), { likes: 1, dislikes: 0 });
  await assert.rejects(vote('love'));
});

test('following is switched for the session user alone', async () => {
  // The values come as id, follow_me and follow_me_count, so index 1 below is whether the asker
  // follows partner 139.
  const follows = async (of: Client): Promise<unknown[]> =>
    Object.values(((await of.call('res.partner', 'read', [[139], ['follow_me', 'follow_me_count']])) as Values[])[0]);
  const before = [await follows(ana), await follows(demo)];
  assert.equal(await ana.rpc('/website_wall/wall/toggle_follow', { id: 139 }), !before[0][1]);
  assert.notDeepEqual(await follows(ana), before[0]);
  // Just demo's own flag is compared, because the count they see may move with ana's change.
  assert.equal((await follows(demo))[1], before[1][1]);
  await ana.rpc('/website_wall/wall/toggle_follow', { id: 139 });
  // A second switch must restore the count as well as both flags.
  assert.deepEqual([await follows(ana), await follows(demo)], before);
});

test('who founds a group keeps it, and it waits for its revision', async () => {
  const wanted = { entity_name: 'Hornos', entity_description: 'Pan', entity_specializations: '1,2', entity_state: 484 };
  const { status, generic_group_id: id } = await ana.form('/app/company/create', wanted);
  assert.equal(status, true);
  const read = ['name', 'pending_revision', 'specialization_ids', 'state_id'];
  // Demo reads the group, so the values are seen by someone other than its founder.
  const [group] = (await demo.call('generic.group', 'read', [[id], read])) as Values[];
  assert.deepEqual(group, {
    id,
    name: 'Hornos',
    pending_revision: true,
    specialization_ids: [1, 2],
    state_id: [484, 'Jalisco'],
  });
  assert.equal(await ana.call('generic.group', 'write', [[id], { name: 'Hornos y más' }]), true);
  const memberships = [[3], [{ member_of_ids: ['generic_group_id', { role_id: ['is_admin'] }] }]];
  const [{ member_of_ids }] = (await ana.call('res.users', 'read_jsonify', memberships)) as Values[];
  // The relation arrives as a pair of id and name, hence the comparison with its first element.
  const own = (member_of_ids as Values[]).find(({ generic_group_id }) => (generic_group_id as Value[])[0] === id);
  assert.equal((own?.['role_id'] as Values[])[0]['is_admin'], true);
  // A missing name is answered with a false status, not with an error.
  assert.deepEqual(await ana.form('/app/company/create', { entity_name: '', entity_description: 'x' }), {
    status: false,
  });
});

test('the search tells what it found by kind, with addresses', async () => {
  const found = (await ana.rpc('/website_search/search_box', { app: true, search: 'café' })) as Values[];
  assert.deepEqual(
    found.map(({ url }) => url),
    ['/business/company', '/services', '/business/club', '/business/group', '/network/orders', '/wall', '/experiences'],
  );
  const [{ items }] = found;
  // The address is made from the name without capitals or accents, and ends with the id.
  assert.deepEqual(items, [
    { id: 2, display_name: 'Cooperativa Café Altura', website_url: '/business/company/cooperativa-cafe-altura-2' },
  ]);
});

test('the search reads a post as people do, not its markup', async () => {
  const kinds = async (search: string) => {
    const found = (await ana.rpc('/website_search/search_box', { app: true, search })) as Values[];
    return found.map(({ url }) => url);
  };
  // The word occurs in the markup of links, so searching posts in their raw form could add the
  // wall to the kinds found.
  assert.deepEqual(await kinds('href'), ['/experiences']);
  // The bare "<" here belongs to the text, so taking the markup away must not swallow it or what
  // follows.
  assert.deepEqual(await kinds('suegra. <- la prueba'), ['/wall', '/experiences']);
});
