/*
 * Follows a comment from its draft to its place under the post, with the server replaced by a list
 * of waiting calls. Each text that goes out lands in `sent`, and the test decides when and how it
 * is answered, so it can type, send again or renew the feed in between. This needs send() to reach
 * the server call without waiting first: the tests use sent[0] right after calling it.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { commentOf, WallCommentsService } from './wall-comments.service';
import { WallDataService } from './wall-data.service';
import { WallFeed } from './wall-feed';
import type { WallComment, WallMessageReply, WallPost } from './wall.models';

const reply = (id: number, body = ''): WallMessageReply => ({ id, author_id: 7, author: 'Ana', body, date: '' });
const comment = (id: number, children?: WallComment[]): WallComment => ({
  id,
  author: { id: 1, name: 'Luis' },
  body: '',
  date: '',
  children,
});
const postWith = (messages?: WallComment[]): WallPost => ({
  id: 3,
  title: '',
  content: '',
  date: false,
  author_id: 1,
  likes: 0,
  dislikes: 0,
  im_like: false,
  im_dislike: false,
  messages,
});

/** What the server is asked; the test answers. */
const sent: { text: string; answer: (reply: WallMessageReply) => void; fail: (error: string) => void }[] = [];
/**
 * Stands in for both ways of sending, whose arguments differ in number but end with the text.
 */
const take = (...given: unknown[]) =>
  new Promise<WallMessageReply>((answer, fail) => sent.push({ text: String(given.at(-1)), answer, fail }));
let comments: WallCommentsService;

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  // Emptied in place, since `take` keeps pushing to this same array.
  sent.length = 0;
  // There is no getPost here, so a test that sends again after a lost answer would have to add it.
  const wall = { sentComment: take, sentSubComment: take };
  TestBed.configureTestingModule({ providers: [{ provide: WallDataService, useValue: wall }] });
  comments = TestBed.inject(WallCommentsService);
});

// A real author_id wins over the picture. Where it is false, 0 or undefined, the number after
// res.partner/ counts; an address without one gives NaN, which ends as undefined.
it.each([
  [{ author_id: 7, image_url: '/web/image/res.partner/42/image/48x48' }, 7],
  [{ author_id: false, image_url: '/web/image/res.partner/42/image/48x48' }, 42],
  [{ author_id: 0, image_url: '/web/image/42' }, undefined],
  [{ author_id: undefined }, undefined],
] as const)('a reply with %o is by partner %s', (given, author) => {
  expect(commentOf({ ...reply(5, '<p>Hi</p>'), ...given })).toEqual({
    id: 5,
    author: { id: author, name: 'Ana' },
    body: '<p>Hi</p>',
    date: '',
  });
});

it.each(['', ' \n'])('an empty comment stays (%j)', async (text) => {
  const post = postWith();
  comments.draft(post).text.set(text);
  expect([await comments.send(post), sent]).toEqual([false, []]);
});

it('a comment goes out as typed and once, and what is typed meanwhile stays', async () => {
  const post = postWith();
  const { text, isSending } = comments.draft(post);
  text.set(' a < b ');
  const sending = comments.send(post);
  // The second call finds isSending set and gives up before the server is asked, so `sent` holds
  // one text at the end.
  expect([await comments.send(post), isSending()]).toEqual([false, true]);
  // Only what was sent is taken off the front: the 7 characters ' a < b ' go and 'and c' stays.
  text.set(' a < b and c');
  sent[0]!.answer(reply(5));
  expect(await sending).toBe(true);
  expect([text(), isSending(), sent.map((one) => one.text)]).toEqual(['and c', false, [' a < b ']]);
  expect(post.messages?.map(({ id }) => id)).toEqual([5]);
});

// A refusal arrives as a normal answer of false, which the service turns into an error, so both
// cases keep the text and set hasFailed.
it.each([
  ['fails', ({ fail }: (typeof sent)[number]) => fail('line')],
  ['is refused', ({ answer }: (typeof sent)[number]) => answer(false as never)],
])('a comment that %s stays in its box', async (_, end) => {
  const post = postWith([]);
  const { text, hasFailed } = comments.draft(post);
  text.set('Hi');
  const sending = comments.send(post);
  end(sent[0]!);
  expect([await sending, text(), hasFailed(), post.messages]).toEqual([false, 'Hi', true, []]);
});

it('an answer finds its comment among those that were read anew, and outlives an older read', async () => {
  const old = comment(1, [comment(2)]);
  const post = postWith([old]);
  const sendRequest = vi.fn().mockImplementation(async () => ({ pager: { page_count: 1 }, news: [post] }));
  const feed = new WallFeed({ sendRequest }, () => []);
  await feed.next();

  const { sendForm, text } = comments.draft(post, old.children![0]);
  text.set('Hi');
  sendForm.set(true);
  const answering = comments.send(post, old.children![0]);
  // New records with the same ids, as another read would bring them. The reply must be hung on the
  // new comment 2, for the old one is no longer under the post.
  post.messages = [comment(1, [comment(2)])];
  const reads: ((reply: unknown) => void)[] = [];
  // The promise is made here, not at the request, so reads[0] is there before refresh() is called.
  sendRequest.mockReturnValue(new Promise((answer) => reads.push(answer)));
  const renewing = feed.refresh();
  sent[0]!.answer(reply(5));
  await answering;
  // This read still shows comment 2 without answers. Adding the reply has marked the post as
  // changed, so the feed leaves it alone; taking these messages would lose comment 5.
  reads[0]!({ pager: { page_count: 1 }, news: [postWith([comment(1, [comment(2)])])] });
  await renewing;
  expect([post.messages[0]!.children![0]!.children?.map(({ id }) => id), sendForm()]).toEqual([[5], false]);
});
