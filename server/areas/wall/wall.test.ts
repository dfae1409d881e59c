/*
 * Drives the wall over HTTP as two users of one server, whose data is reset before each test. wall
 * fetches a page and post a single entry by its id. What one user writes is mostly read back as
 * the other, so the tests cover rights and hiding along with the content. New posts are found by
 * the id the server returned, not by their place on the page.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import type { Value, Values } from '../../orm/values.ts';

/**
 * Base64 text, the form in which addPicture expects an upload; the server hands it out below as
 * image/png.
 */
const PICTURE = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

let server: RunningServer;
let demo: Client;
let ana: Client;

before(async () => {
  server = await startServer({ testing: true, pollSeconds: 30 });
  [demo, ana] = await Promise.all(['demo', 'ana'].map((login) => Client.of(server.url, login)));
});
after(() => server.close());
beforeEach(() => demo.form('/test/reset'));

/**
 * The given parameters come last, so a test can replace the page or add an extra_domain.
 */
const wall = async (of: Client, params: Values = {}): Promise<{ news: Values[]; pager: Values }> =>
  (await of.rpc('/app/wall', { page: 1, news: 'news', wall_id: false, ...params })) as never;
/**
 * Asking with a domain also brings posts the reader hid, so undefined means that the post is gone
 * or that this reader may not see it.
 */
const post = async (of: Client, id: Value): Promise<Values | undefined> =>
  (await wall(of, { extra_domain: [['id', '=', id]] })).news[0];

test('the wall comes in pages, newest first, each post once', async () => {
  const { pager } = await wall(ana);
  const seen: Values[] = [];
  for (let page = 1; page <= Number(pager['page_count']); page++) seen.push(...(await wall(ana, { page })).news);
  // A post that came on two pages would make the set smaller than the list.
  assert.equal(new Set(seen.map(({ id }) => id)).size, seen.length);
  // More than 50 posts at 10 a page are at least six pages, so the check above does cross page
  // borders.
  assert.ok(seen.length > 50);
  const dates = seen.map(({ date }) => String(date));
  // The dates are compared as text. toSorted returns a copy, so the order received stays untouched
  // for the comparison.
  assert.deepEqual(dates, dates.toSorted().reverse());
});

test('a post is published with its picture, for everybody to see, as it was typed', async () => {
  const upload = (of: Client): Promise<Value> =>
    of.rpc('/website_wall/wall/app/attachment/add', { upload: PICTURE, filename: 'mobileapp0' });
  // One upload by each user; both are attached to Ana's post, and just her own may end up in it.
  const files = [await upload(ana), await upload(demo)];
  const attachments = await ana.call('ir.attachment', 'read', [[files[0]], ['name', 'mimetype', 'checksum']]);
  const id = await ana.rpc('/website_wall/wall/post', {
    content: 'a < b\n<script>',
    attachments: [...(attachments as Values[]), { id: files[1] }],
  });
  const shown = await post(demo, id);
  // Special characters become numeric entities and the line break a br, so typed markup is shown
  // as text.
  assert.equal(shown?.['content'], '<p>a &#60; b<br>&#60;script&#62;</p>');
  const pictures = shown?.['images_urls'] as string[];
  assert.equal(pictures.length, 1, "another's upload is no part of it");
  // A plain fetch carries no session, so the picture of a published post is served without a
  // login.
  assert.equal((await fetch(server.url + pictures[0])).headers.get('content-type'), 'image/png');
  assert.deepEqual((await wall(ana, { extra_domain: [['author_id', '=', 103]] })).news[0], shown);
  await assert.rejects(ana.rpc('/website_wall/wall/app/attachment/add', { upload: 'aGk=', filename: 'x' }));
});

test('comments nest below the one they answer, and their addressees hear of it', async () => {
  // A content of null is stored as an empty text, so a post without words is accepted.
  const id = await ana.rpc('/website_wall/wall/post', { content: null, attachments: [] });
  const write = async (of: Client, message: string, parent_id?: Value): Promise<Values> =>
    (await of.rpc('/website_mail/post/json', { parent_id, res_id: id, res_model: 'wall.news', message })) as Values;
  const unread = (of: Client): Promise<Value> => of.rpc('/website_social_notification/inbox/news_count');
  const before = [Number(await unread(ana)), Number(await unread(demo))];
  // Started before the comment but awaited after it, so the poll is already under way when the
  // comment is written.
  const news = ana.rpc('/longpolling/poll', { last: 1 });
  const comment = await write(demo, 'One');
  assert.ok(((await news) as Value[]).length > 0);
  const answer = await write(ana, 'Two', comment['id']);
  // Answers the answer, so the three messages form a chain three levels deep and not two siblings
  // below the first.
  await write(ana, 'Three', answer['id']);
  assert.deepEqual([comment['author_id'], comment['author']], [102, 'María Fernanda Quiñónez']);
  const [first, ...others] = (await post(ana, id))?.['messages'] as Values[];
  const [second] = first['children'] as Values[];
  const [third] = second['children'] as Values[];
  assert.deepEqual(
    [first, second, third].map(({ body }) => body),
    ['<p>One</p>', '<p>Two</p>', '<p>Three</p>'],
  );
  // Answers appear below their parent and not again at the top, and a message without answers has
  // no children key.
  assert.deepEqual([others.length, 'children' in third], [0, false]);
  // Ana hears of One as the author of the post, and Demo of Two as the author of One. Three
  // answers Ana's own comment on her own post and adds nothing to her count.
  assert.deepEqual([await unread(ana), await unread(demo)], [before[0] + 1, before[1] + 1]);
  // From here on Ana is among those who muted the post, so Four no longer raises her count.
  await ana.rpc('/website_wall/wall/news/toggle_follow', { id });
  await write(demo, 'Four');
  assert.equal(await unread(ana), before[0] + 1);
});

test('only the author changes a post', async () => {
  const id = await ana.rpc('/website_wall/wall/post', { content: 'Mine', attachments: [] });
  const hide = { id, object: 'wall.news' };
  await assert.rejects(demo.rpc('/website/publish', hide));
  await assert.rejects(demo.rpc('/website_wall/wall/remove', { id }));
  // A new post starts out published, so this call by its author takes it back.
  await ana.rpc('/website/publish', hide);
  // The author still gets her unpublished post, while for Demo the search finds nothing.
  assert.deepEqual([(await post(ana, id))?.['id'], await post(demo, id)], [id, undefined]);
  await assert.rejects(demo.rpc('/website_mail/post/json', { res_id: id, res_model: 'wall.news', message: 'Hi' }));
  await ana.rpc('/website_wall/wall/remove', { id });
  assert.equal(await post(ana, id), undefined);
});

test('a hidden post leaves the own wall, unless asked for', async () => {
  const [{ id }] = (await wall(ana)).news;
  await ana.rpc('/website_wall/wall/hide', { id });
  // The hidden post was the newest, so the next one moves up for Ana; Demo's wall keeps it.
  assert.notEqual((await wall(ana)).news[0]['id'], id);
  assert.equal((await wall(demo)).news[0]['id'], id);
  assert.equal((await post(ana, id))?.['id'], id);
});

test('a record is shared with its address and picture', async () => {
  // Without a comment the content is just the link to the record.
  const id = await ana.rpc('/website_wall/share/wall', { comment: '', res_id: 1, res_model: 'product.template' });
  const shared = await post(demo, id);
  assert.match(String(shared?.['content']), /href="\/services\/mesa-de-pan-para-eventos-1"/);
  assert.deepEqual(shared?.['images_urls'], ['/web/image/product.template/1/image/600x600']);
  await assert.rejects(ana.rpc('/website_wall/share/wall', { comment: '', res_id: 1, res_model: 'crm.lead' }));
});
