/*
 * Drives the app's wall in a browser page as a user would, and checks both what shows and which
 * requests went out. Each test opens an app of its own and signs in before it acts. Requests are
 * held or made to fail before the tap that sends them, so the state in between can be looked at
 * before the answer comes. Where someone else has to write meanwhile, a second client posts as
 * `luis`, outside the page. Texts of the posts serve as their keys, so the tests rest on the
 * wording of the sample data.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { type App, openApp, until } from './support/app.ts';
import { drag } from './support/drag.ts';
import { hold } from './support/records.ts';
import { back, lookAgain, sent } from './support/walk.ts';

/**
 * The card's box, the thread's footer and the direct call by `luis` all go through this address,
 * so one hold or failure here meets whichever is used next.
 */
const COMMENT = '/website_mail/post/json';

/**
 * A locator is looked up anew at each use, so it still finds the post after the list was drawn
 * again. The text matches as a substring, and `first()` keeps several matches from raising an
 * error.
 */
const postWith = ({ page }: App, text: string) => page.locator('wall-post').filter({ hasText: text }).first();

/** The wall's scrolling element takes `act`, a function as text. */
const scroller = ({ page }: App) =>
  page
    .locator('app-wall-list ion-content')
    .evaluateHandle((content) =>
      (content as unknown as { getScrollElement(): Promise<HTMLElement> }).getScrollElement(),
    );

/** Scrolls on until a post is there. */
async function scrollTo(app: App, text: string): Promise<Locator> {
  // A handle stays bound to one element, unlike a locator, so it is taken afresh on each call.
  const wall = await scroller(app);
  const post = postWith(app, text);
  await until(async () => {
    // `count()` doesn't wait, so a post that is already there costs no scrolling. At the end of
    // the list `scrollBy` does nothing, and the rounds go on until further posts are loaded.
    if (await post.count()) return true;
    await wall.evaluate((element) => element.scrollBy(0, 2000));
    return false;
  });
  // Being in the document isn't being in view: callers go on to measure the post's box or drag
  // from it, which needs it on the screen.
  await post.scrollIntoViewIfNeeded();
  return post;
}

test('a member reads, votes, comments, answers and follows a link', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const post = postWith(app, 'Terminó la cosecha');
  const [likes, dislikes, count] = [0, 1, 2].map((place) => post.locator('.contexto button').nth(place)) as [
    Locator,
    Locator,
    Locator,
  ];
  // The third button reads like "3 Comentarios", which `Number` would turn into NaN, so only the
  // two votes are kept. `allInnerTexts` doesn't wait, hence the wait for `count` before the first
  // call.
  const votes = async () => (await post.locator('.contexto button').allInnerTexts()).slice(0, 2).map(Number);
  await count.waitFor();
  const [liked, disliked] = (await votes()) as [number, number];

  // A vote shows before the server has answered, and stays when it never does.
  const vote = await hold(page, '/votes/set_vote');
  await likes.tap();
  await vote.asked();
  // Arrays compare by identity, so both sides are made text. From 5 and 2, this tap has to show
  // "6,2" and the next one "5,3": the second vote takes the first one back.
  await until(async () => String(await votes()) === String([liked + 1, disliked]));
  await app.server('fail', { match: '/votes/set_vote', how: '500' });
  await dislikes.tap();
  await until(async () => String(await votes()) === String([liked, disliked + 1]));
  assert.deepEqual(await dislikes.getAttribute('aria-pressed'), 'true');
  await vote.release();

  // A comment that fails stays in its box; a second tap sends nothing.
  assert.match(await count.innerText(), /^3 Comentarios$/);
  const box = post.locator('comment-box');
  await box.locator('textarea').fill('¿Hay <b>muestras</b>?');
  // Holds for one request: the second try below succeeds without the failure being lifted.
  await app.server('fail', { match: COMMENT, how: '500' });
  await box.getByRole('button', { name: /^Enviar/ }).tap();
  await box.locator('.failed').waitFor();
  // Drops the failed try, so the list compared below holds only what the second try sent.
  await app.forgetRequests();
  const comment = await hold(page, COMMENT);
  // The request is held while Enter follows the tap. Were it answered at once, the box could be
  // empty by then, and Enter would prove nothing.
  await box.getByRole('button', { name: /^Enviar/ }).tap();
  await box.locator('textarea').press('Enter');
  await comment.release();
  await count.getByText('4 Comentarios').waitFor();
  assert.equal(await box.locator('textarea').inputValue(), '');
  // A list of exactly one entry shows that Enter sent no second comment, and that the tags travel
  // as they were typed.
  assert.deepEqual(await sent(app, COMMENT), [
    { csrf_token: '', res_id: 1, res_model: 'wall.news', message: '¿Hay <b>muestras</b>?' },
  ]);

  // The thread: an answer to a comment, and one to the answer, which can't be answered.
  await post.locator('wall-comment').tap();
  await page.waitForURL('**/app/wall/comment');
  const thread = page.locator('app-wall-comment');
  // The child combinators keep to the top level; without them `last()` could land on an answer
  // nested inside a comment.
  const own = thread.locator('ion-content > ul > li').last();
  await own.getByText('¿Hay <b>muestras</b>?').waitFor();
  // Takes the list item of a comment and returns that of the new answer, so the result can be
  // answered in turn.
  const answer = async (to: Locator, text: string) => {
    await to.locator('> wall-comment .answer').tap();
    // The box takes the keyboard itself.
    await to.locator('> comment-box textarea:focus').waitFor();
    // Two letters go in first, because an empty box might send nothing for that reason alone. "Sí,
    // de 200 g" is typed as "Sí" and ", de 200 g".
    await page.keyboard.type(text.slice(0, 2));
    // The Enter that ends a word in Safari's input method sends nothing.
    await to.locator('> comment-box textarea').dispatchEvent('keydown', { key: 'Enter', keyCode: 229 });
    await page.keyboard.type(text.slice(2));
    await page.keyboard.press('Enter');
    // Filters by the whole text: had the earlier Enter sent the first two letters, no item would
    // match and the wait would fail.
    const shown = to.locator('> ul > li').filter({ hasText: text });
    await shown.waitFor();
    assert.equal(await to.locator('> comment-box').count(), 0);
    return shown;
  };
  const second = await answer(own, 'Sí, de 200 g');
  const third = await answer(second, 'Gracias');
  assert.equal(await third.locator('.answer').count(), 0);

  // A text that isn't sent yet waits while the user looks elsewhere.
  await thread.locator('ion-footer textarea').fill('Más tarde');
  const tabs = page.locator('app-tabs nav');
  // The browser has no on-screen keyboard, so its events are raised on the window by hand. The
  // tabs have to give way and then return.
  await page.evaluate(() => dispatchEvent(new Event('keyboardWillShow')));
  await tabs.waitFor({ state: 'hidden' });
  await page.evaluate(() => dispatchEvent(new Event('keyboardWillHide')));
  await tabs.waitFor();
  await thread.locator('app-back-btn button').tap();
  await page.waitForURL('**/app/wall/wall-list');
  // Still 4 after two answers: the number on the card counts comments, not the answers beneath
  // them.
  await count.getByText('4 Comentarios').waitFor();
  // The thread's footer and the card's box share one draft, so text typed in the one turns up in
  // the other.
  assert.equal(await box.locator('textarea').inputValue(), 'Más tarde');

  await post.getByText('Saco de café lavado').tap();
  await page.waitForURL('**/app/services/service-view/4');
});

test('a link to a post shows it alone, or tells that it is gone', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  // Ionic can keep a page that was left in the document, hidden; `:visible` keeps its posts out of
  // the count.
  const posts = page.locator('wall-post:visible');
  const toWall = () => page.locator('app-tabs').getByText('Inicio').tap();
  const follow = async () => (await scrollTo(app, 'Nos preguntan a menudo')).getByText('otra publicación').tap();
  await follow();
  await until(async () => (await posts.count()) === 1);
  await posts.getByText('Así se vio el mercado').waitFor();
  await toWall();

  const nothing = { jsonrpc: '2.0', result: { pager: { page_count: 0 }, news: [] } };
  // The full wall has to be back before the route is set and the link is followed again.
  await posts.nth(5).waitFor();
  // The wall and the single post are read from the same address, so the body tells them apart:
  // only a request naming `extra_domain` gets the empty list. `postData()` is null for a request
  // without a body.
  await page.route('**/app/wall', (route) =>
    route.request().postData()?.includes('extra_domain') ? route.fulfill({ json: nothing }) : route.continue(),
  );
  await follow();
  await page.getByText('no se encontró').waitFor();
  await toWall();
  await posts.nth(5).waitFor();
  assert.equal(await page.getByText('no se encontró').count(), 0);
});

test('nothing that a post holds runs, leaves the app or breaks its layout', async (t) => {
  const app = await openApp(t, { width: 360, height: 740 });
  const { page, context } = app;
  await app.signIn('demo');
  const title = await page.title();
  const opened: string[] = [];
  context.on('page', (other) => opened.push(other.url()));
  const away: string[] = [];
  // Listens only from here on, so the loading of the app itself isn't recorded. Navigation inside
  // the app sends no navigation request, and the frame check leaves out the video's iframe.
  page.on('request', (request) => {
    if (request.isNavigationRequest() && request.frame() === page.mainFrame()) away.push(request.url());
  });

  const post = await scrollTo(app, 'trajo cosas raras');
  // Playwright's tap fails when another element would receive it, so content lying over the post
  // shows up here. What the taps set off is judged at the end of the test.
  for (const text of ['Carmen Wong', 'Copié este texto', 'Ganar un premio', 'tapa su pantalla']) {
    await post.getByText(text).tap();
  }
  const guide = await scrollTo(app, 'Nos preguntan a menudo');
  await guide.getByText('este artículo').tap();
  const video = await scrollTo(app, 'Nuestro café de cada mañana');
  // An iframe without a `sandbox` attribute fails as well, since `doesNotMatch` rejects null.
  assert.doesNotMatch((await video.locator('iframe').getAttribute('sandbox'))!, /top-navigation|popups|same-origin/);

  // A word without an end, in a post, a comment and its author's box.
  const word = 'https://velquin.example/' + 'w'.repeat(400);
  const first = page.locator('wall-post').first();
  await first.locator('comment-box textarea').fill(word);
  await first.getByRole('button', { name: /^Enviar/ }).tap();
  // The box empties once the comment was taken, so the thread isn't opened too early.
  await until(async () => (await first.locator('comment-box textarea').inputValue()) === '');
  await first.locator('.contexto button').last().tap();
  await page.locator('app-wall-comment').getByText(word).waitFor();
  // Content wider than its element makes `scrollWidth` exceed `clientWidth`. `every` is true for
  // an empty list, so the elements must be there before this is called.
  const isNarrow = (selector: string) =>
    page.locator(selector).evaluateAll((all) => all.every((element) => element.scrollWidth <= element.clientWidth));
  assert.ok(await isNarrow('app-wall-comment li'));
  await page.locator('app-wall-comment app-back-btn button').tap();
  await page.waitForURL('**/app/wall/wall-list');
  assert.ok(await isNarrow('wall-post'));
  assert.deepEqual([await page.title(), opened, away], [title, [], []]);
});

test('pictures swipe in their row and over the whole screen', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const post = await scrollTo(app, 'Así se vio el mercado');
  // Gives the position in pictures: a row 360 wide that is scrolled by 720 is at 2. A fraction
  // means it is still moving or rests between two.
  const place = (row: Locator) => row.evaluate((element) => element.scrollLeft / element.clientWidth);
  const swipe = async (row: Locator, to: number) => {
    const { x, y, width, height } = (await row.boundingBox())!;
    // Starts near the right edge and moves left by more than half the width: in a row 360 wide,
    // from 324 to 108.
    await drag(app, [x + width * 0.9, y + height / 2], [-width * 0.6, 0]);
    await until(async () => (await place(row)) === to);
  };
  const row = post.locator('post-pictures .row');
  await swipe(row, 1);
  await swipe(row, 2);
  await until(async () => (await post.locator('.dots i').nth(2).getAttribute('class')) === 'shown');

  await row.locator('button').nth(2).tap();
  const viewer = page.locator('picture-viewer');
  // The viewer opens at the tapped picture; `nth(2)` counts from zero, hence 3 of 6.
  await viewer.getByText('Imagen 3 de 6').waitFor();
  await until(async () => (await place(viewer.locator('.row'))) === 2);
  await swipe(viewer.locator('.row'), 3);
  await viewer.getByText('Imagen 4 de 6').waitFor();
  await viewer.getByLabel('Regresar').tap();
  await viewer.waitFor({ state: 'detached' });
});

test('a profile shows the own posts; votes wait for the server there', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await app.open('/app/profile/profile-view');
  const panel = page.locator('wall-item-list');
  const likes = panel.locator('.contexto button').first();
  await likes.waitFor();
  // The set folds repeated names into one, so a post by anyone else would add a second entry.
  assert.deepEqual(new Set(await panel.locator('h2').allInnerTexts()), new Set(['María Fernanda Quiñónez']));

  // The vote is already cast, so the tap takes it back and 11 becomes 10.
  assert.deepEqual([await likes.innerText(), await likes.getAttribute('aria-pressed')], ['11', 'true']);
  const vote = await hold(page, '/votes/set_vote');
  await likes.tap();
  await vote.asked();
  // Read after the request went out but before its answer: unlike on the wall, the number hasn't
  // moved.
  assert.equal(await likes.innerText(), '11');
  await vote.release();
  await likes.getByText('10').waitFor();

  // What is written in the thread stands on the card before that is read again.
  await panel.locator('.contexto button').nth(2).tap();
  await page.locator('app-wall-comment ion-footer textarea').fill('Gracias a todos');
  await page.keyboard.press('Enter');
  await page.locator('app-wall-comment li').getByText('Gracias a todos').waitFor();
  // With the reading of the list held back, the 4 on the card can only come from what the app
  // already knows.
  const reading = await hold(page, '/app/wall');
  await page.locator('app-wall-comment app-back-btn button').tap();
  await panel.getByText('4 Comentarios').waitFor();
  await reading.release();
});

test('failing and slow answers cost nothing that was there', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const posts = page.locator('wall-post');
  const retry = page.getByRole('button', { name: 'Reintentar' });
  // Set before signing in, because that is what brings up the wall and its first request.
  await app.server('fail', { match: '/app/wall', how: '500' });
  await app.signIn('demo');
  await page.getByText('conexión').waitFor();
  assert.equal(await posts.count(), 0);
  const firstPage = await hold(page, '/app/wall');
  await retry.tap();
  await page.locator('post-skeleton').first().waitFor();
  await firstPage.release();
  await posts.first().waitFor();

  // The page that failed is the one that comes next.
  await app.forgetRequests();
  await app.server('fail', { match: '/app/wall', how: 'access' });
  const wall = await scroller(app);
  await wall.evaluate((element) => element.scrollTo(0, element.scrollHeight));
  await page.getByText('restricciones de seguridad').waitFor();
  // A page brings ten posts, and the failure of the second leaves the first in place. The
  // eleventh, `nth(10)`, needs the retry.
  assert.equal(await posts.count(), 10);
  await retry.tap();
  await posts.nth(10).waitFor();
  // Cut to two, since page 3 may have been asked for by now.
  assert.deepEqual((await sent(app, '/app/wall')).slice(0, 2), [
    { page: 2, news: 'news', wall_id: false },
    { page: 2, news: 'news', wall_id: false },
  ]);

  // A list that is pulled down is read anew; it stays when that fails.
  await wall.evaluate((element) => element.scrollTo(0, 0));
  const pull = () => drag(app, [200, 300], [0, 300]);
  await app.forgetRequests();
  await app.server('fail', { match: '/app/wall', how: '500' });
  await pull();
  await page.locator('ion-alert').getByText('OK').tap();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
  // More than ten means that the second page outlived the failed reading, too.
  assert.ok((await posts.count()) > 10);
  // The refresher has to close before it can be pulled again.
  await until(async () => (await page.locator('ion-refresher.refresher-active').count()) === 0);
  await pull();
  // Success starts over with the first page alone, hence exactly ten.
  await until(async () => (await posts.count()) === 10);
  assert.equal((await sent(app, '/app/wall')).length, 2);
});

test('new posts push nothing away, also where the browser itself keeps no place', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('ana');
  // `overflow-anchor: none` turns off the browser's own scroll anchoring, so the app has to keep
  // the place. `::part` reaches the scrolling element inside the shadow root.
  await page.addStyleTag({ content: 'ion-content::part(scroll) { overflow-anchor: none; }' });
  const post = await scrollTo(app, 'trajo cosas raras');
  // A trial does the scrolling of a tap without tapping. The place measured next is therefore the
  // one the real tap leaves behind.
  await post.locator('.contexto button').last().tap({ trial: true });
  const place = await post.boundingBox();
  await post.locator('.contexto button').last().tap();
  const luis = await Client.of(app.url, 'luis');
  for (const content of ['Pan', 'Queso', 'Miel']) {
    await luis.rpc('/website_wall/wall/post', { content, attachments: [] });
  }
  await back(page);
  // The new posts land above the old one, so being in the document is enough; bringing them into
  // view would move the wall.
  await postWith(app, 'Miel').waitFor({ state: 'attached' });
  await until(async () => Math.abs((await post.boundingBox())!.y - place!.y) < 2);
});

test('who comes back to more new posts than the wall held sees them from the first on', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('ana');
  const old = await scrollTo(app, 'trajo cosas raras');
  await old.locator('.contexto button').last().tap();
  const luis = await Client.of(app.url, 'luis');
  for (let number = 1; number <= 40; number++) {
    await luis.rpc('/website_wall/wall/post', { content: `Pan ${number}`, attachments: [] });
  }
  await back(page);
  await postWith(app, 'Pan 40').waitFor();
  // Zero is the very top, where the newest post stands; the old place isn't restored here.
  assert.equal(await (await scroller(app)).evaluate((element) => element.scrollTop), 0);
});

test('a thread holds all that was written there after a tab, a reload and a look at another app', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await page.locator('wall-post wall-comment').first().tap();
  const thread = page.locator('app-wall-comment');
  await thread.locator('ion-footer textarea').fill('Con queso');
  await thread.locator('ion-footer .icon-button').tap();
  await thread.getByText('Con queso').waitFor();
  // Takes the post's id from the page's own request, so that `luis` writes into the same thread.
  const [{ res_id } = {}] = await sent(app, COMMENT);
  await page.locator('.tab-bar').getByText('Negocios').tap();
  await page.locator('app-business-list').waitFor();
  await page.goBack();
  await thread.getByText('Con queso').waitFor();
  await page.reload();
  await thread.getByText('Con queso').waitFor();
  const luis = await Client.of(app.url, 'luis');
  await luis.rpc(COMMENT, { res_id: res_id as number, res_model: 'wall.news', message: 'Con miel' });
  await lookAgain(page);
  await thread.getByText('Con miel').waitFor();
});

test('a wall that was scrolled far comes again side by side, and first of all the place that was left', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const wall = await scroller(app);
  // `app-next-page` stands in the list as long as there is more to load; its absence marks the
  // end.
  await until(async () => {
    await wall.evaluate((element) => element.scrollTo(0, element.scrollHeight));
    return (await page.locator('app-next-page').count()) === 0;
  });
  const posts = page.locator('wall-post');
  // Third from the end, so nearly all pages must return before it can. Its text finds it again
  // afterwards.
  const words = await posts.nth(-3).locator('.post-text').innerText();
  const post = postWith(app, words);
  const { y } = (await post.boundingBox())!;
  const pages = new Set((await sent(app, '/app/wall')).map((asked) => asked['page']));
  await page.locator('.tab-bar').getByText('Negocios').tap();
  await page.locator('app-business-list').waitFor();
  await app.forgetRequests();
  const third = await hold(page, '/app/wall', '"page":3');
  // Set up before going back, to catch the first moment the post's text is drawn. `??=` keeps that
  // first count of posts still shown as skeletons; later changes don't overwrite it.
  const stillToDraw = await page.evaluateHandle((words) => {
    const there: { posts?: number } = {};
    new MutationObserver(() => {
      const texts = [...document.querySelectorAll<HTMLElement>('wall-post .post-text')];
      if (texts.some(({ innerText }) => innerText === words)) {
        there.posts ??= document.querySelectorAll('wall-post post-skeleton').length;
      }
    }).observe(document.body, { childList: true, subtree: true });
    return there;
  }, words);
  await page.goBack();
  await third.asked();
  // While page 3 is held the others have gone out already: with 5 pages read before, 4 requests
  // are expected. Pages loaded one after another would stop short of that.
  assert.equal((await sent(app, '/app/wall')).length, pages.size - 1);
  // One page that fails costs no other.
  await third.release((route) => route.abort());
  await until(async () => Math.abs((await post.boundingBox())!.y - y) < 2);
  // Over twenty posts were still skeletons when the one that was left had its text, so its page
  // was drawn ahead of others.
  assert.ok((await stillToDraw.jsonValue()).posts! > 20);
});

test('a wall of 200 posts scrolls to its end', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.server('many', { model: 'wall.news', count: 200 });
  await app.signIn('demo');
  // Before the wall is drawn there is no `app-next-page` either, and the loop below would end at
  // once.
  await page.locator('wall-post .post-text').first().waitFor();
  const wall = await scroller(app);
  await until(async () => {
    await wall.evaluate((element) => element.scrollBy(0, 1500));
    return (await page.locator('app-next-page').count()) === 0;
  });
  assert.ok((await page.locator('wall-post').count()) > 190);
});
