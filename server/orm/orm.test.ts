/*
 * Checks searching, ordering, writing, grouping and access rights of the ORM on a few test models
 * that are loaded next to `base`. Before each test a new application is built and filled with the
 * same rows, so ids are known and a test may change what it likes. Most tests go through `call`,
 * which wraps a method call in a transaction, and then look at the result through `env`. The
 * expected values follow from the rows in `beforeEach`, so a change to a row there shifts many
 * expectations at once.
 */
import assert from 'node:assert/strict';
import { beforeEach, describe, test } from 'node:test';
import { Application } from '../application.ts';
import { base } from '../base/base.ts';
import { callMethod } from './calls.ts';
import type { Env } from './env.ts';
import { AccessError, UserError, ValidationError } from './errors.ts';
import {
  booleans,
  chars,
  count,
  dates,
  datetimes,
  floats,
  htmls,
  integers,
  many2many,
  many2one,
  one2many,
  selection,
  total,
} from './fields.ts';
import { everybody, keptBy, onlyFor, owner } from './rights.ts';
import type { Value, Values } from './values.ts';
import { button } from './workflow.ts';

/** A small shop: boxes hold loaves, have labels and stand in other boxes. */
const shop = {
  models: {
    'test.label': { access: keptBy(everybody), fields: chars('name') },
    'test.loaf': {
      access: keptBy(everybody),
      order: 'price desc',
      fields: {
        ...chars('name'),
        ...floats('price'),
        label_ids: many2many('test.label'),
        box_id: many2one('test.box', { required: true, allGroups: true }),
      },
    },
    'test.box': {
      access: keptBy(everybody),
      order: 'name',
      fields: {
        ...chars('name'),
        state: selection('open shut'),
        ...htmls('note'),
        ...booleans('active', { initial: true }),
        ...booleans('sealed'),
        ...integers('size', { initial: 7 }),
        ...dates('packed'),
        ...datetimes('sent'),
        parent_id: many2one('test.box'),
        user_id: many2one('res.users', { initial: (env: Env) => env.uid }),
        label_ids: many2many('test.label', { initial: [2] }),
        loaf_ids: one2many('test.loaf', 'box_id'),
        loaf_count: count('loaf_ids'),
        worth: total('loaf_ids', 'price'),
      },
      methods: {
        shut: button({
          from: 'open',
          to: 'shut',
          right: owner('user_id'),
          refusal: { es: '', en: 'not open', zh: '' },
        }),
      },
    },
    'test.diary': {
      fields: { ...chars('name'), user_id: many2one('res.users', { initial: (env: Env) => env.uid }) },
      access: onlyFor(owner('user_id')),
      // Runs at the end of `Rec.set`, when the values are already in the table. A refusal here
      // therefore leaves nothing behind only if the surrounding transaction undoes the write.
      saved: (page: { text(name: string): string }) => {
        if (page.text('name') === 'secret') throw new UserError('No secrets here');
      },
    },
  },
};

/**
 * Ids of users that come with `base`. `DEMO` is who the calls run as by default and owns box A,
 * while `ANA` owns box B.
 */
const DEMO = 2;
const ANA = 3;
let app: Application;
let env: Env;

/**
 * `as` takes its default anew at each call, so it is the `env` that `beforeEach` set last. The
 * transaction is what lets a test expect an error and then go on with unchanged data.
 */
const call = (model: string, method: string, args: Value[] = [], kwargs: Values = {}, as = env): unknown =>
  app.store.atomic(() => callMethod(as, model, method, args, kwargs));
/**
 * Names of the boxes found, in order and with a space between them; no match gives an empty text.
 * It asks the model directly, so a write has to go through `call` instead.
 */
const boxes = (domain: Value, order = ''): string =>
  env
    .model('test.box')
    .search(domain, { order })
    .map((box) => box.name)
    .join(' ');

// The time zone is five hours behind UTC, which the month groups below depend on.
beforeEach(() => {
  app = new Application({ pollSeconds: 1 }, [base, shop]);
  env = app.env(DEMO, { lang: 'en_US', tz: 'America/Guayaquil' });
  // Rows go straight into the table, without defaults, checks or stamps. Box C thus has no state
  // and box B no labels, although the model gives label 2 to new boxes. Ids count up from 1 in the
  // order of the rows, and `parent_id`, `label_ids` and `box_id` rely on that.
  const add = (model: string, rows: Values[]): void => rows.forEach((row) => app.store.table(model).add(row));
  add('test.label', [{ name: 'Fresh' }, { name: 'Día' }]);
  add('test.box', [
    {
      name: 'A',
      active: true,
      size: 3,
      state: 'open',
      label_ids: [1, 2],
      packed: '2026-01-31',
      sent: '2026-02-01 03:00:00',
      user_id: 2,
    },
    {
      name: 'B',
      active: true,
      size: 5,
      state: 'open',
      sealed: true,
      parent_id: 1,
      packed: '2026-02-01',
      sent: '2026-02-01 12:00:00',
      user_id: 3,
    },
    { name: 'C', active: true, size: 5, parent_id: 2, label_ids: [2], sent: '2026-03-02 23:59:59' },
    { name: 'Old', active: false, size: 9, parent_id: 1 },
  ]);
  // Box A is worth 2.1 + 0.2, which is 2.3000000000000003 in floating point, so the 2.3 expected
  // below also proves that sums are rounded. Box C is worth 4 and box B, without loaves, 0.
  add('test.loaf', [
    { name: 'Rye', price: 2.1, box_id: 1 },
    { name: 'Oat', price: 0.2, box_id: 1 },
    { name: 'Corn', price: 4, box_id: 3 },
  ]);
});

// An operator stands before its terms: `|` and `&` take the next two, `!` the next one, and
// whatever is left over is joined by "and". So `|`, A, C, size > 3 means (A or C) and size > 3,
// which drops A with its size of 3. The archived box "Old" turns up only where the search itself
// names `active`. For a datetime, a bare day covers the whole day: `<=` 2026-02-01 still finds B,
// sent at noon, and `>` finds only C. Letter case doesn't matter to `ilike`, but accents do.
describe('a search finds', () => {
  const cases: [domain: Value, names: string][] = [
    [[], 'A B C'],
    [false, 'A B C'],
    [
      [
        ['size', '=', 5],
        ['state', '=', 'open'],
      ],
      'B',
    ],
    [['|', ['name', '=', 'A'], ['name', '=', 'C']], 'A C'],
    [['|', ['name', '=', 'A'], ['name', '=', 'C'], ['size', '>', 3]], 'C'],
    [[['size', '>', 3], '|', '&', ['name', '=', 'B'], ['sealed', '=', true], ['name', '=', 'C']], 'B C'],
    [['|', '|', ['name', '=', 'A'], ['name', '=', 'B'], ['name', '=', 'C']], 'A B C'],
    [['!', ['name', '=', 'A']], 'B C'],
    [[['state', '=', false]], 'C'],
    [[['state', '!=', 'open']], 'C'],
    [[['size', '>=', '5']], 'B C'],
    [[['id', '=', '2']], 'B'],
    [[['id', 'in', ['1', 3]]], 'A C'],
    [[['id', 'in', 3]], 'C'],
    [[['id', 'not in', [1]]], 'B C'],
    [[['id', '>', 1]], 'B C'],
    [[['sealed', '=', 1]], 'B'],
    [[['sealed', '=', 0]], 'A C'],
    [[['sealed', '!=', true]], 'A C'],
    [[['active', '=', false]], 'Old'],
    [[['active', 'in', [true, false]]], 'A B C Old'],
    [[['name', 'ilike', 'a']], 'A'],
    [[['name', 'not ilike', 'a']], 'B C'],
    [[['parent_id', '=', false]], 'A'],
    [[['parent_id', '!=', false]], 'B C'],
    [[['parent_id', '=', 'B']], 'C'],
    [[['parent_id', 'in', [false, 2]]], 'A C'],
    [[['parent_id.parent_id', '=', 1]], 'C'],
    [[['parent_id.label_ids.name', 'ilike', 'DÍA']], 'B'],
    [[['label_ids.name', 'ilike', 'dia']], ''],
    [
      [
        ['id', 'child_of', 1],
        ['active', 'in', [true, false]],
      ],
      'A B C Old',
    ],
    [[['parent_id', 'child_of', 2]], 'C'],
    [[['label_ids', '=', false]], 'B'],
    [[['label_ids', '!=', false]], 'A C'],
    [[['label_ids', '=', 1]], 'A'],
    [[['label_ids', 'in', [1, 2]]], 'A C'],
    [[['label_ids', 'in', []]], ''],
    [[['label_ids', 'not in', [1]]], 'B C'],
    [[['loaf_ids.price', '>', 3]], 'C'],
    [[['loaf_count', '=', 2]], 'A'],
    [[['sent', '>=', '2026-02-01']], 'A B C'],
    [[['sent', '<', '2026-02-01']], ''],
    [[['sent', '<=', '2026-02-01']], 'A B'],
    [[['sent', '>', '2026-02-01']], 'C'],
    [[['packed', '<=', '2026-01-31']], 'A'],
    [[['packed', '>=', '2026-02-01 08:00:00']], 'B'],
    [[[1, '=', 1]], 'A B C'],
    [[[0, '=', 1]], ''],
  ];
  for (const [domain, names] of cases) {
    test(`${JSON.stringify(domain)}: ${names || 'nothing'}`, () => assert.equal(boxes(domain), names));
  }

  // In turn: an operator that lacks its second term, an unknown field, a term that is no triple,
  // and an unknown comparison.
  test('no sense in a broken search', () => {
    for (const domain of [['|', ['name', '=', 'A']], [['nothing', '=', 1]], ['name'], [['name', 'near', 'A']]]) {
      assert.throws(() => boxes(domain), UserError, JSON.stringify(domain));
    }
    // Which users match would already tell what the field holds, so searching by it has to fail
    // and not just come back empty.
    assert.throws(() => env.model('res.users').search([['password', 'ilike', 'a']]), UserError);
  });
});

// The first ten characters are kept as they are, with no shift to the user's time zone.
test('a day is kept without the time that came with it', () => {
  call('test.box', 'write', [[1], { packed: '2026-03-09 05:00:00' }]);
  assert.equal(env.record('test.box', 1)?.get('packed'), '2026-03-09');
});

// B and C share size 5, so the second term decides between them. Ordered by parent, B (in A) comes
// before C (in B), and A comes last since it has no parent. The upper-case `DESC` shows that the
// direction may be written either way.
test('lists are ordered by number, relation and id, with empty values last', () => {
  assert.equal(boxes([], 'size desc, name desc'), 'C B A');
  assert.equal(boxes([], 'size desc, id'), 'B C A');
  assert.equal(boxes([], 'parent_id'), 'B C A');
  assert.equal(boxes([], 'worth DESC'), 'C A B');
});

// The new name moves box 1 behind B and C. Without it the order by name would equal the order by
// id, and the test couldn't tell them apart. Box B holds no loaf but still gets a group with a
// count of 0, because `box_id` is declared with `allGroups`.
test('a relation sorts and groups in its model’s own order, and may bring its empty groups', () => {
  call('test.box', 'write', [[1], { name: 'Z' }]);
  assert.deepEqual(call('test.loaf', 'search', [[], 0, 0, 'box_id, id']), [3, 1, 2]);
  const groups = call('test.loaf', 'read_group', [[], ['box_id', 'price'], ['box_id']]) as Values[];
  assert.deepEqual(
    groups.map((group) => [group['box_id_count'], group['price']]),
    [
      [0, false],
      [1, 4],
      [2, 2.3],
    ],
  );
});

// Labels 3 to 60 share one name. The tie between equals is mixed from the page's offset and limit,
// so each page shuffles them its own way: some rows show up twice and others not at all. The same
// page asked for again gives the same rows. Once the order ends in the id there are no ties left,
// and all 60 labels appear.
test('equal values lose rows between pages, the same each time, unless the sort ends in the id', () => {
  for (let id = 3; id <= 60; id++) app.store.table('test.label').add({ name: 'Same' });
  const pages = (order: string): unknown[] =>
    [0, 15, 30, 45].flatMap((offset) => call('test.label', 'search', [[], offset, 15, order]));
  assert.deepEqual(pages('name'), pages('name'));
  assert.ok(new Set(pages('name')).size < 60);
  assert.deepEqual([new Set(pages('name, id desc')).size, new Set(pages('')).size], [60, 60]);
});

// The trailing comma in `name,` makes a second term with an empty name, which is no field. A list
// field can be neither sorted nor grouped by.
test('sorts and groupings that can’t be followed fail', () => {
  for (const order of ['nothing', 'name up', 'label_ids', 'name,']) assert.throws(() => boxes([], order), UserError);
  // Where fields are named, the one to group by has to be among them, so `size` grouped by `state`
  // fails. An empty list of fields is accepted, as the groups further down show.
  for (const [fields, by] of [
    [['nothing'], 'nothing'],
    [['size'], 'state'],
    [['label_ids'], 'label_ids'],
  ]) {
    assert.throws(() => call('test.box', 'read_group', [[], fields, [by]]), UserError);
  }
});

// A many-to-one is read as a pair of id and name but written as a bare id, so the pair is refused.
// The last two cases reach into lines: one takes away the box that a loaf must have, the other
// gives a new loaf a price that is no number.
describe('a write is refused for', () => {
  const cases: Values[] = [
    { parent_id: [2, 'B'] },
    { parent_id: 99 },
    { label_ids: [[4, 99]] },
    { state: 'ajar' },
    { packed: '' },
    { sent: 'Invalid date' },
    { size: 'big' },
    { loaf_ids: [[1, 1, { box_id: false }]] },
    { loaf_ids: [[0, 0, { price: 'dear' }]] },
  ];
  for (const values of cases) {
    test(JSON.stringify(values), () => assert.throws(() => call('test.box', 'write', [[1], values]), ValidationError));
  }
  test('a new record without what is required', () =>
    assert.throws(() => call('test.loaf', 'create', [{}]), ValidationError));
});

// Two kinds of error are told apart. A value that isn't a list of known commands gives "Wrong
// value", while a command with a list where a bare id belongs gives the "unhashable" text. `[1,
// 'Fresh']` is a pair as a read returns it, but here it counts as command 1 with an id that is no
// number.
describe('a relation is refused that is no list of commands with bare ids:', () => {
  const cases: [Value, RegExp][] = [
    [[2], /^Wrong value for test.*label_ids/],
    [5, /^Wrong value/],
    [[[7, 1]], /^Wrong value/],
    [[[1, 'Fresh']], /^Wrong value/],
    [[[4, [1, 'Fresh']]], /^unhashable type: 'list'$/],
    [[[6, 0, [[1, 'Fresh']]]], /^unhashable/],
    [[[6, 0, [[5], [4, 2]]]], /^unhashable/],
  ];
  for (const [label_ids, message] of cases) {
    test(JSON.stringify(label_ids), () => {
      // The same value is tried on the box itself, on a line that is changed and on a line that is
      // new. The model in the message differs between them, hence the open middle of the first
      // pattern.
      for (const values of [
        { label_ids },
        { loaf_ids: [[1, 1, { label_ids }]] },
        { loaf_ids: [[0, 0, { label_ids }]] },
      ]) {
        assert.throws(() => call('test.box', 'write', [[1], values]), { message });
        assert.throws(() => call('test.box', 'create', [values]), { message });
        assert.throws(() => call('test.box', 'onchange', [[], values, 'name', {}]), { message });
      }
    });
  }
});

// Box 1 still holds loaves, and their `box_id` is required, so it can't be emptied and the
// deletion fails. Box 2 holds none: it goes, and the parent of box 3 becomes false.
test('what is required stays, and nothing leads to what was deleted', () => {
  assert.throws(() => call('test.box', 'unlink', [[1]]), ValidationError);
  call('test.box', 'unlink', [[2]]);
  assert.deepEqual([boxes([]), env.record('test.box', 3)?.get('parent_id')], ['A C', false]);
});

// Box 2 belongs to another user, so the call for both is refused, and the search after it shows
// that box 1 wasn't shut either. The second click on box 1 fails by its state, with the record's
// name before the button's own text.
test('a button moves all its records or none, for who has the right and in the right state', () => {
  assert.throws(() => call('test.box', 'shut', [[1, 2]]), AccessError);
  assert.equal(boxes([['state', '=', 'shut']]), '');
  call('test.box', 'shut', [[1]]);
  assert.equal(boxes([['state', '=', 'shut']]), 'A');
  assert.throws(() => call('test.box', 'shut', [[1]]), /A: not open/);
});

// `kept` writes a note and returns what was stored. Feeding a result back in must change nothing:
// `&amp;` already is an entity and stays, and text that begins with `<p>` gets no second
// paragraph.
test('an HTML field wraps and escapes bare text, once', () => {
  const kept = (note: Value): Value =>
    call('test.box', 'write', [[1], { note }]) ? env.record('test.box', 1)?.get('note') : '';
  assert.equal(kept('a & b < c'), '<p>a &amp; b &lt; c</p>');
  assert.equal(kept(kept('a & <b>b</b>')), '<p>a &amp; <b>b</b></p>');
});

// The number counts all matches before the page is cut, so it stays 3 even for an offset of 4,
// beyond the end.
test('a page tells how many match in all; a limit of 0 or false means all', () => {
  const page = (limit: Value, offset = 0): string => {
    const { length, records } = env.model('test.box').searchRead([], ['name'], { limit, offset });
    return `${length}: ${records.map((box) => box['name']).join(' ')}`;
  };
  assert.deepEqual(
    [page(2), page(2, 2), page(2, 4), page(0), page(false)],
    ['3: A B', '3: C', '0: ', '3: A B C', '3: A B C'],
  );
});

// Records come back in the order asked for, here 2 before 1, and ids may be texts or a single
// number. The unknown field and the id 99 are left out without an error. An empty list of fields
// means all of them, computed ones such as `worth` included.
test('reads ids in any form, and only fields that exist', () => {
  const fields = ['name', 'parent_id', 'loaf_ids', 'worth', 'nothing', 'state'];
  const b = { id: 2, name: 'B', parent_id: [1, 'A'], loaf_ids: [], worth: 0, state: 'open' };
  const a = { id: 1, name: 'A', parent_id: false, loaf_ids: [1, 2], worth: 2.3, state: 'open' };
  assert.deepEqual(call('test.box', 'read', [[2, '1'], fields]), [b, a]);
  assert.deepEqual(call('test.box', 'read', [2], { fields }), [b]);
  for (const none of [[], null, false, [99]]) assert.deepEqual(call('test.box', 'read', [none, fields]), []);
  assert.equal('worth' in (call('test.box', 'read', [1, []]) as Values[])[0], true);
});

// Each case starts from box A with labels 1 and 2. Command 6 replaces the list, 5 empties it, 4
// links, 3 unlinks, 2 deletes, 1 changes and 0 creates. Linking label 1 again doesn't double it.
// An empty list of commands, or false, leaves everything as it was; only `[5]` clears.
describe('a list field takes', () => {
  const cases: [commands: Value, labels: number[]][] = [
    [[[6, false, [2]]], [2]],
    [
      [
        [4, 1],
        [4, 2],
        [3, 1],
      ],
      [2],
    ],
    [[[5], [0, 0, { name: 'New' }]], [3]],
    [[[0, 'virtual_1', { name: 'New' }]], [1, 2, 3]],
    [[[2, 1, false]], [2]],
    [[[1, 1, { name: 'Renamed' }]], [1, 2]],
    [[], [1, 2]],
    [false, [1, 2]],
    [[[5]], []],
  ];
  for (const [commands, labels] of cases) {
    test(JSON.stringify(commands), () => {
      call('test.box', 'write', [[1], { label_ids: commands }]);
      assert.deepEqual(env.record('test.box', 1)?.get('label_ids'), labels);
    });
  }

  // Bun is new, Rye gets a new price, Oat is deleted and Corn moves over from box 3. They are
  // listed by the loaf's own order, the highest price first. Oat must be gone altogether, not just
  // without a box.
  test('lines, which are made, changed, moved and dropped', () => {
    const lines = [
      [0, false, { name: 'Bun', price: 1 }],
      [1, 1, { price: 3 }],
      [2, 2, false],
      [4, 3, false],
    ];
    call('test.box', 'write', [[1], { loaf_ids: lines }]);
    const loaves = env
      .record('test.box', 1)
      ?.many('loaf_ids')
      .map((loaf) => `${loaf.name} ${loaf.number('price')}`);
    assert.deepEqual(loaves, ['Corn 4', 'Rye 3', 'Bun 1']);
    assert.equal(env.record('test.loaf', 2), undefined);
  });
});

// The two lists are taken out because they are read as bare ids, which a write refuses, and
// `user_id` is replaced since it was read as a pair. The id, the computed worth and the fixed
// `create_uid` may be sent along but change nothing: box 3 is still C.
test('a form may send back what is the server’s', () => {
  const [{ label_ids: _, loaf_ids: __, ...read }] = call('test.box', 'read', [1, []]) as Values[];
  call('test.box', 'write', [[1], { ...read, user_id: DEMO, name: 'A2', id: 3, worth: 99, create_uid: [5, 'Eve'] }]);
  const box = env.record('test.box', 1);
  assert.deepEqual([box?.name, box?.get('worth'), box?.get('create_uid')], ['A2', 2.3, false]);
  assert.equal(env.record('test.box', 3)?.name, 'C');
});

// `name` and `sent` have no default and are missing from the result. A many-to-one comes as a bare
// id and a list as a command 6, so the answer can be passed to `create` as it stands. The owner is
// `ANA` because the default is computed for the user who asks.
test('defaults hold filled fields only, in the form in which they are written', () => {
  const context = { ...env.context, default_parent_id: 2, default_state: 'open', default_loaf_ids: [1] };
  const defaults = callMethod(
    app.env(ANA, context),
    'test.box',
    'default_get',
    [['name', 'size', 'user_id', 'label_ids', 'parent_id', 'state', 'sent', 'loaf_ids']],
    {},
  );
  assert.deepEqual(defaults, {
    size: 7,
    user_id: ANA,
    label_ids: [[6, false, [2]]],
    parent_id: 2,
    state: 'open',
    loaf_ids: [[6, false, [1]]],
  });
  // The size of 0 was given, so the default of 7 must not replace it, while the owner and the
  // labels left out are filled in.
  const id = call('test.box', 'create', [{ name: 'New', size: 0 }]) as number;
  const [{ size, user_id, label_ids }] = call('test.box', 'read', [id, ['size', 'user_id', 'label_ids']]) as Values[];
  assert.deepEqual([size, user_id, label_ids], [0, [DEMO, 'María Fernanda Quiñónez'], [2]]);
});

test('names are found by parts, whatever their letter case, and as many as asked for', () => {
  const found = (kwargs: Values): unknown => call('res.country', 'name_search', [], kwargs);
  assert.deepEqual(found({ name: 'mexi', args: [['code', '=', 'MX']] }), [[157, 'Mexico']]);
  assert.equal((found({ limit: 5 }) as unknown[]).length, 5);
  assert.equal((found({ limit: 0 }) as unknown[]).length, app.store.table('res.country').size);
  app.env(DEMO, { lang: 'es_ES' });
  assert.deepEqual(callMethod(app.env(DEMO, { lang: 'es_ES' }), 'res.country', 'name_get', [[157]], {}), [
    [157, 'México'],
  ]);
  // With the two from the start there are 112 labels, yet a search without a limit stops at 100.
  // Only an explicit limit of 0 brings them all.
  for (let id = 1; id <= 110; id++) app.store.table('test.label').add({ name: `Label ${id}` });
  assert.equal((call('test.label', 'name_search') as unknown[]).length, 100);
});

describe('groups', () => {
  // The search isn't empty by default, so that the domain of each group has to combine its own
  // condition with it.
  const group = (term: string, fields: Value = [], domain: Value = [['size', '>', 0]]): Values[] =>
    call('test.box', 'read_group', [], {
      ...{ groupby: [term], fields, domain, offset: 0, lazy: true, limit: false, orderby: false },
    }) as Values[];

  // Groups follow the order of the boxes they stand for, with the one without a parent last.
  // Numbers are summed, and `name` is left out although it was asked for.
  test('of a relation, with sums and the search that finds them again', () => {
    assert.deepEqual(group('parent_id', ['parent_id', 'worth', 'size', 'name']), [
      {
        parent_id: [1, 'A'],
        parent_id_count: 1,
        worth: 0,
        size: 5,
        __domain: ['&', ['parent_id', '=', 1], ['size', '>', 0]],
      },
      {
        parent_id: [2, 'B'],
        parent_id_count: 1,
        worth: 4,
        size: 5,
        __domain: ['&', ['parent_id', '=', 2], ['size', '>', 0]],
      },
      {
        parent_id: false,
        parent_id_count: 1,
        worth: 2.3,
        size: 3,
        __domain: ['&', ['parent_id', '=', false], ['size', '>', 0]],
      },
    ]);
  });

  // Box A was sent at 03:00 UTC on 1 February, which is 22:00 on 31 January for the user, so it
  // counts as January. The bounds in the domain are local midnights written in UTC, hence 05:00.
  // Plain dates aren't shifted: B, packed on 1 February, stays in February. Without a unit, a date
  // is grouped by month.
  test("of a month, by the user's own clocks", () => {
    const [january, february, march] = group('sent:month');
    assert.deepEqual(
      [january['sent:month'], january['sent_count'], january['__domain']],
      [
        'January 2026',
        1,
        ['&', '&', ['sent', '>=', '2026-01-01 05:00:00'], ['sent', '<', '2026-02-01 05:00:00'], ['size', '>', 0]],
      ],
    );
    assert.deepEqual([february['sent:month'], march['sent:month']], ['February 2026', 'March 2026']);
    assert.equal(group('packed:week')[0]['packed:week'], 'W5 2026');
    assert.deepEqual(
      group('packed').map((row) => row['packed']),
      ['January 2026', 'February 2026', false],
    );
  });

  // The search starts with `|`, so a group's condition has to be joined to it as a whole. Box C
  // has no state and no packing day, which also tests the groups of empty values. The count is
  // stored under the field's name without its unit: `sent_count` for `sent:week`.
  for (const term of ['parent_id', 'state', 'sealed', 'sent:week', 'sent:year', 'packed:day', 'size']) {
    test(`of ${term} are found again, each with all its records`, () => {
      for (const row of group(term, [], ['|', ['name', '=', 'A'], ['name', '=', 'C']])) {
        assert.equal(env.model('test.box').search(row['__domain']).length, row[`${term.split(':')[0]}_count`]);
      }
    });
  }
});

// A search silently leaves out what the user may not read, but asking for a record by its id
// fails. Both secrets are refused only after they were written, so the last search proves that the
// change and the new entry were undone.
test('people see and change what is theirs, and a refused call leaves nothing behind', () => {
  const ana = app.env(ANA, {});
  const id = call('test.diary', 'create', [{ name: 'Monday' }]) as number;
  assert.deepEqual(call('test.diary', 'search_read', [], {}, ana), []);
  assert.throws(() => call('test.diary', 'read', [id], {}, ana), AccessError);
  assert.throws(() => call('test.diary', 'write', [[id], { name: 'Mine' }], {}, ana), AccessError);
  assert.throws(() => call('test.diary', 'unlink', [id], {}, ana), AccessError);
  assert.throws(() => call('test.diary', 'write', [[id], { name: 'secret' }]), /No secrets/);
  assert.throws(() => call('test.diary', 'create', [{ name: 'secret' }]), /No secrets/);
  assert.deepEqual(call('test.diary', 'search_read', [[], ['name']]), [{ id, name: 'Monday' }]);
});

// The groups are refused directly and also when they travel as a line of a partner, so rights are
// checked on the record that a command reaches, not just on the one being written. Linking a user
// to a partner is refused as well. The last line shows the other side: a user may still change
// their own language.
test('nobody gains rights through a form: not on the own user, nor by way of a relation', () => {
  const ana = app.env(ANA, {});
  const groups = [[6, false, [1, 2, 3]]];
  assert.throws(() => call('res.users', 'write', [[ANA], { groups_id: groups }], {}, ana), AccessError);
  assert.throws(() => call('res.users', 'write', [[DEMO], { lang: 'en_US' }], {}, ana), AccessError);
  assert.throws(() => call('res.users', 'write', [[ANA], { company_id: 1 }], {}, ana), UserError);
  const user = [[1, ANA, { groups_id: groups }]];
  assert.throws(() => call('res.partner', 'write', [[103], { user_ids: user }], {}, ana), AccessError);
  const luis = app.env(4, {});
  assert.throws(() => call('res.partner', 'write', [[301], { user_ids: [[4, 4, false]] }], {}, luis), AccessError);
  assert.equal(ana.holds('account.group_account_invoice'), false);
  assert.equal(call('res.users', 'write', [[ANA], { lang: 'zh_CN' }], {}, ana), true);
});
