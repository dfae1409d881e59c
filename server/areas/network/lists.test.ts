/*
 * Starts one server for the file and reads its lists through one client, page after page to the
 * end. readAll does the paging and checks the totals; the tests then look at the order of what
 * came, or compare a filtered read with an unfiltered one that they filter themselves. The
 * expected records are thus worked out from the data at hand, with no list of ids to keep up to
 * date.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import { compare, type Value, type Values } from '../../orm/values.ts';

let server: RunningServer;
let ana: Client;

before(async () => {
  server = await startServer({ testing: true });
  ana = await Client.of(server.url, 'ana');
});
after(() => server.close());

const COMMUNITY = '/website/app/search/follow';
const LISTS = ['generic_groups/company', 'generic_groups/club', 'generic_groups/group', 'members'].map(
  (kind) => `/app/${kind}`,
);
const ORDERS = ['', 'likes_desc,dislikes', 'likes,dislikes_desc', 'views_desc', 'views', 'name', 'name_desc'];
const BY_DATE = ['date_published_desc', 'date_published'];

/** Every record of a list, read in small pages. */
async function readAll(path: string, items: Value[], params: Values): Promise<Values[]> {
  const records: Values[] = [];
  for (let page = 1; ; page++) {
    // Seven a page breaks even a short list several times: 16 records come as 7, 7 and 2.
    const asked = { ...params, fields: { items }, page, step: 7 };
    const reply = (path === COMMUNITY ? await ana.rpc(path, asked) : await ana.form(path, asked)) as Values;
    records.push(...(reply['items'] as Values[]));
    if (page < Number((reply['pager'] as Values)['page_count'])) continue;
    // If ties fell differently on two pages, one record would come twice and another not at all.
    // The length would still fit, so the distinct ids are counted too.
    assert.equal(new Set(records.map(({ id }) => id)).size, reply['search_count'], 'each record comes once');
    assert.equal(records.length, reply['search_count']);
    return records;
  }
}

const orders: [path: string, sortings: string[]][] = [
  ...LISTS.map((path): [string, string[]] => [path, ORDERS]),
  ['/app/services', [...ORDERS, ...BY_DATE, 'list_price_desc', 'list_price,likes_desc,dislikes,name']],
  [COMMUNITY, [...BY_DATE, 'follow_me_count_desc', 'follow_me_count', 'views_desc', 'views', 'name', 'name_desc']],
];
for (const [path, sortings] of orders) {
  test(`${path} follows each order over all its pages`, async () => {
    for (const sorting of sortings) {
      const terms = sorting.split(',').filter(Boolean);
      const fields = terms.map((term) => term.replace(/_desc$/, ''));
      const records = await readAll(path, ['id', ...fields], { sorting });
      assert.ok(records.length > 10, 'the list has a second page');
      // A term without _desc keeps the sign of the comparison, the others turn it. For likes_desc,
      // 5 before 3 compares as positive and becomes negative, which means well placed.
      const differences = (a: Values, b: Values) =>
        fields.map((field, at) => (field === terms[at] ? 1 : -1) * compare(a[field], b[field]));
      // The slice shifts the list by one, so records[at] is the record before this one. The first
      // term that differs decides; 0 is a tie in all of them.
      const steps = records.slice(1).map((record, at) => differences(records[at], record).find(Boolean) ?? 0);
      // Some pair has to differ, or a list of equal values would pass for sorted. The empty
      // sorting has no terms to compare and is let off.
      assert.ok(steps.every((step) => step <= 0) && (!sorting || steps.some(Boolean)), sorting);
    }
  });
}

const PLACE = ['country_id', 'state_id', 'specialization_ids'];
const filters: [field: string, wanted: Value][] = [
  ['country_id', '157'],
  ['state_id', '612'],
  ['specialization_ids', 2],
];
for (const path of [...LISTS, '/app/services']) {
  test(`${path} is narrowed by place and specialization`, async () => {
    const isService = path === '/app/services';
    const all = await readAll(path, isService ? [{ generic_group_id: PLACE }] : PLACE, {});
    for (const [field, wanted] of filters) {
      const search = [[`${isService ? 'generic_group_id.' : ''}${field}.id`, 'in', [wanted]]];
      const due = all.filter((record) => {
        const placed = isService ? (record['generic_group_id'] as Values[])[0] : record;
        return [placed[field]].flat().includes(Number(wanted));
      });
      // The filter must keep some records and drop others, or the comparison below would prove
      // little.
      assert.ok(due.length && due.length < all.length, field);
      const found = await readAll(path, ['id'], { search });
      assert.deepEqual(
        found,
        due.map(({ id }) => ({ id })),
      );
    }
  });
}

test('a price range holds for the price that a card shows, its bounds included', async () => {
  const prices = async (search: Value[]) =>
    (await readAll('/app/services', ['website_price'], { search })).map((service) => Number(service['website_price']));
  const due = (await prices([])).filter((price) => price >= 96 && price <= 420);
  // Without a service at exactly 96 and one at 420, the inclusive bounds would go untested.
  assert.ok(due.includes(96) && due.includes(420));
  assert.deepEqual(
    await prices([
      ['list_price', '>=', 96],
      ['list_price', '<=', 420],
    ]),
    due,
  );
});
