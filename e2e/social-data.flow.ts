/*
 * Lets a trial page run through the social services with one tap, then compares what it prints
 * with the known figures of the data. The page gives each result as a name in a dt and JSON in a
 * dd, which are joined into one object and checked entry by entry.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openApp } from './support/app.ts';

test('every social service reads and changes real data', async (t) => {
  const app = await openApp(t);
  await app.signIn('demo');
  const { page } = app;
  await page.goto(`${app.url}/trial/social-data`);
  await page.locator('#walk').tap();
  // allInnerTexts doesn't wait, so the names and texts are read only once this entry has appeared.
  await page.getByText('a new business').waitFor();
  const names = await page.locator('dt').allInnerTexts();
  const texts = await page.locator('dd').allInnerTexts();
  // Names and texts are paired by position, so every dt needs its dd in the same order.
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
  // The quantity is taken from the cart's own entry, so two services have to agree on it.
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
