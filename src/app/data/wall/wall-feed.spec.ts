/*
 * Drives WallFeed against a server whose answers the test gives by hand. Each request waits in
 * `asked` with its parameters, so answers can fail, come late or arrive in another order than they
 * were asked for. The feed is then judged by the ids it shows, in their order, and by its state.
 */
import type { Domain } from '@core/server/types';
import { expect, it, vi } from 'vitest';
import { change } from '../live-record';
import { WallFeed } from './wall-feed';
import type { WallFeedParams, WallFeedReply, WallPost } from './wall.models';

const post = (id: number, likes = 0): WallPost => ({
  id,
  likes,
  title: `Post ${id}`,
  content: '',
  date: false,
  author_id: 1,
  dislikes: 0,
  im_like: false,
  im_dislike: false,
});

/** A feed whose answers the test gives: posts, or an error. */
function setUp() {
  const asked: { params: WallFeedParams; answer: (ids: number[] | Error, pages?: number, likes?: number) => void }[] =
    [];
  const sendRequest = (_path: string, params: WallFeedParams) =>
    new Promise<WallFeedReply>((done, fail) => {
      asked.push({
        params,
        // Unless told otherwise the server claims three pages, so a feed that has read two still
        // has more.
        answer: (ids, page_count = 3, likes = 0) =>
          ids instanceof Error ? fail(ids) : done({ pager: { page_count }, news: ids.map((id) => post(id, likes)) }),
      });
    });
  // The feed gets this same array at each read, so a term pushed later narrows the next request.
  // While it is empty, no extra_domain is sent.
  const narrowing: Domain = [];
  const feed = new WallFeed({ sendRequest } as never, () => narrowing);
  return { feed, narrowing, asked, ids: () => feed.records().map(({ id }) => id) };
}

/** A feed that shows two pages of three. */
async function setUpTwoPages() {
  const all = setUp();
  for (const ids of [
    [9, 8, 7],
    [6, 5, 4],
  ]) {
    // The request has to be in `asked` as soon as next() returns, since it is answered before the
    // promise is awaited.
    const reading = all.feed.next();
    all.asked.at(-1)!.answer(ids);
    await reading;
  }
  // Forgets the two requests made here, so asked[0] is the first one of the test itself.
  all.asked.length = 0;
  return all;
}

it('asks for the next page again after a failure, and for none after the last', async () => {
  const { feed, asked, ids } = await setUpTwoPages();
  const failing = feed.next();
  asked[0]!.answer(new Error('line'));
  // next() doesn't reject on a failure, or this would throw. The page isn't counted as read, so
  // page 3 is asked for again.
  await failing;
  const last = feed.next();
  asked[1]!.answer([3]);
  await last;
  // Page 3 of 3 is in, so this sends nothing and `asked` stays at two requests.
  await feed.next();
  expect(asked.map(({ params }) => params)).toEqual([
    { page: 3, news: 'news', wall_id: false },
    { page: 3, news: 'news', wall_id: false },
  ]);
  expect([ids(), feed.hasMore()]).toEqual([[9, 8, 7, 6, 5, 4, 3], false]);
});

it('drops what was asked before the feed was narrowed to one post', async () => {
  const { feed, narrowing, asked, ids } = setUp();
  const whole = feed.next();
  narrowing.push(['id', '=', 7]);
  const narrowed = feed.load();
  asked[1]!.answer([7], 1);
  await narrowed;
  // The older request is answered last. Its three posts must neither replace post 7 nor bring back
  // its count of three pages.
  asked[0]!.answer([9, 8, 7]);
  await whole;
  expect(asked[1]!.params).toEqual({ page: 1, news: 'news', wall_id: false, extra_domain: [['id', '=', 7]] });
  expect([ids(), feed.hasMore()]).toEqual([[7], false]);
});

it('fails when the answer holds no posts', async () => {
  // An answer without a news array makes readPage throw, so the feed counts as failed and not as
  // empty.
  const feed = new WallFeed({ sendRequest: vi.fn().mockResolvedValue({ result: false }) }, () => []);
  await feed.next();
  expect([!!feed.failed(), feed.isEmpty()]).toEqual([true, false]);
});

it('is renewed behind what is shown: the same records, and new posts on top', async () => {
  const { feed, asked, ids } = await setUpTwoPages();
  const [nine, eight] = feed.records();
  const renewing = feed.reload();
  // The user votes while the answer, which doesn't know of it, is on its way.
  change(eight!, { likes: 1, im_like: true });
  // Says 5 likes for each post and leaves out 7 to 4, which stay in the feed nevertheless.
  asked[0]!.answer([10, 9, 8], 3, 5);
  await renewing;
  expect(ids()).toEqual([10, 9, 8, 7, 6, 5, 4]);
  expect([feed.records()[1], feed.records()[2]]).toEqual([nine, eight]);
  // Both were taken before the renewal, so nine was updated in place, from 0 to 5. Eight was
  // changed while the answer was on its way and keeps its 1.
  expect([nine!.likes, eight!.likes]).toEqual([5, 1]);
});

it('keeps its posts when they can’t be renewed', async () => {
  const { feed, asked, ids } = await setUpTwoPages();
  const renewing = feed.reload();
  asked[0]!.answer(new Error('line'));
  // Unlike next(), reload() passes the error to its caller and leaves failed() unset.
  await expect(renewing).rejects.toThrow('line');
  expect([ids().length, feed.failed(), feed.hasMore()]).toEqual([6, undefined, true]);
});
