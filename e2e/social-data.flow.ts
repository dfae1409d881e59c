import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openApp, until } from './support/app.ts';

test('the directory pages, searches, sorts, and takes votes and follows', async (t) => {
  const app = await openApp(t);
  await app.signIn('ana');
  const { page } = app;
  await page.goto(`${app.url}/trial/directory`);
  const state = async (text: string | RegExp) => page.locator('#state', { hasText: text }).waitFor();
  const open = (kind: string) => page.getByRole('button', { name: kind, exact: true }).tap();
  const first = page.locator('li').first();

  for (const kind of ['organizations', 'groups', 'members', 'services', 'community', 'businesses']) {
    await open(kind);
    await state(/^loaded: (9|1\d) \/ \d+$/);
  }

  // A failed page keeps what is there, and comes when it is asked for again.
  await app.server('fail', { match: '/app/generic_groups/company', how: 'error' });
  await page.locator('#more').tap();
  await state('failed: 10 / 24');
  await open('businesses');
  await state('loaded: 10 / 24');
  await page.locator('#more').tap();
  await state('loaded: 20 / 24');
  await page.locator('#more').tap();
  await state('loaded: 24 / 24');
  assert.equal(await page.locator('#more').count(), 0);

  await page.locator('.choice', { hasText: 'Order' }).tap();
  await page.locator('.option', { hasText: 'Name Z-A' }).tap();
  await page.getByRole('button', { name: 'Ok' }).tap();
  await state('loaded: 10 / 24');
  const names = await page.locator('li b').allInnerTexts();
  assert.deepEqual(
    names,
    names.toSorted((a, b) => b.localeCompare(a, 'es')),
  );
  await page.getByLabel('Search').fill('pan');
  await page.getByLabel('Search').press('Enter');
  await state(/^loaded: [1-9] \/ [1-9]$/);

  const counters = async () => first.getByRole('button').allInnerTexts();
  const before = await counters();
  const counted = page.waitForResponse('**/votes/set_vote/');
  const followed = page.waitForResponse('**/toggle_follow');
  await first.locator('.like').tap();
  await first.locator('.follow').tap();
  let after = before;
  await until(async () => {
    after = await counters();
    return after.every((text, place) => text !== before[place]);
  });
  await (await counted).finished();
  await followed;
  assert.deepEqual(await counters(), after);
  const readAnew = page.waitForResponse('**/app/generic_groups/company');
  await open('businesses');
  await (await readAnew).finished();
  await first.waitFor();
  assert.deepEqual(await counters(), after);
});

test('every social service reads and changes real data', async (t) => {
  const app = await openApp(t);
  await app.signIn('demo');
  const { page } = app;
  await page.goto(`${app.url}/trial/social-data`);
  await page.locator('#walk').tap();
  await page.getByText('a new business').waitFor();
  const names = await page.locator('dt').allInnerTexts();
  const texts = await page.locator('dd').allInnerTexts();
  const told = Object.fromEntries(names.map((name, i) => [name, JSON.parse(texts[i]!) as Record<string, unknown>]));

  assert.deepEqual(
    texts.filter((text) => text.includes('failed')),
    [],
  );
  const { business, organization, group, member, service, event } = told;
  assert.deepEqual(business, {
    display_name: 'Panadería y Pastelería La Espiga Dorada',
    member: 'María Fernanda Quiñónez',
    event_ids: 2,
    product_ids: 3,
    office_ids: 4,
    specialization_ids: 3,
  });
  assert.equal((organization!['session'] as { day: string }).day, 'wednesday');
  assert.equal((group!['gallery'] as { image_ids: unknown[] }).image_ids.length, 3);
  assert.deepEqual(member!['partner_id'], [102, 'María Fernanda Quiñónez']);
  assert.equal(service!['owner'], business!['display_name']);
  assert.deepEqual(event!['tickets'], [3, 18, 0]);

  assert.deepEqual(told['what a member has'], [1, 2, 5, 3, 2]);
  assert.deepEqual(told['plain reads'], [[], [], [], []], 'fields that the server does not know');
  assert.deepEqual(told['registration'], { checkout: true });
  assert.deepEqual(told['checkout'], {
    buyer: 'María Fernanda Quiñónez',
    isSame: true,
    cart_quantity: told['cart']![1],
  });
  assert.equal(told['an empty cart'], -1);
  assert.equal(told['offer']!['told'], true);
  assert.deepEqual(told['request'], { specializations: 2, offers: 1 });
  assert.deepEqual(told['post'], [['mobileapp0', 'image/png']]);
  assert.deepEqual(told['what people do with posts']!['votes'], { likes: 1, dislikes: 0 });
  assert.equal(told['a new business']!['status'], true);
});
