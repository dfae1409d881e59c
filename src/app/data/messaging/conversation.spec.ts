/*
 * Tests how `Conversation` merges what reads bring with posts that are still under way, failed or
 * answered. The fake server stores messages at once but leaves each post open until the test
 * answers or drops it, so every overlap can be staged step by step. Expectations compare the shown
 * texts, with the state added in brackets unless it is "sent", and often the number of failures
 * told.
 */
import type { Domain } from '@core/server/types';
import { dayjs } from '@core/tools/dates';
import { expect, it, vi } from 'vitest';
import { type ChatServer, Conversation } from './conversation';
import type { ChatMessage } from './messaging.models';

const [ME, ANA] = [102, 103];
/**
 * A timer fires only after the pending promise callbacks have run, so a post has left, or its
 * answer is dealt with, by then.
 */
const settled = () => new Promise((over) => setTimeout(over));

/** A server that deals with a call when the test says so. */
function setUp() {
  const stored: ChatMessage[] = [];
  // `push` returns the new length, which equals the id just given, so the result can serve as the
  // answer to a post.
  const write = (author: number, body: string, date = dayjs.utc().format('YYYY-MM-DD HH:mm:ss')) =>
    stored.push({ id: stored.length + 1, author_id: [author, ''], body, date });
  const posts: { body: string; answer(id: number): void; drop(): void }[] = [];
  const line = { isCut: false, reads: 0, delay: Promise.resolve() };
  const server = {
    user: async () => ({ partner_id: ME }),
    post: (_: number, body: string) => new Promise((answer, drop) => posts.push({ body, answer, drop })),
    messages: async (_: number, within: Domain = []) => {
      line.reads++;
      const fits = ({ id }: ChatMessage) =>
        within.every(([, sign, bound]) => (sign === '>' ? id > +bound! : id < +bound!));
      // The page is fixed before the delay: a message written while a read waits is missing from
      // its answer.
      const page = stored.filter(fits).reverse().slice(0, 20);
      await line.delay;
      if (line.isCut) throw new Error('No line');
      return page;
    },
  };
  const tell = vi.fn();
  const session = new AbortController();
  const chat = new Conversation(1, server as ChatServer, tell, session.signal);
  const shown = () => chat.dataMsgs().map(({ text, state }) => (state === 'sent' ? text : `${text} (${state})`));
  const send = (...texts: string[]) => (texts.forEach((text) => void chat.send(text)), settled());
  return { chat, write, posts, line, tell, session, shown, send };
}

async function opened() {
  const all = setUp();
  all.write(ME, 'ok');
  await all.chat.loadFirstMsg();
  return all;
}

it("brings a partner's message that came just before an own post", async () => {
  const { chat, write, posts, shown, send } = await opened();
  await send('1 < 2', 'second');
  expect(posts.map(({ body }) => body)).toEqual(['1 &lt; 2']);
  write(ANA, 'hers');
  // The answer brings id 3 while "hers" has 2. The bound stays at 1, so the next fetch asks for
  // ids above 1 and still finds "hers".
  posts[0]!.answer(write(ME, posts[0]!.body));
  await settled();
  expect(shown()).toEqual(['ok', '1 < 2', 'second (sending)']);
  await chat.updateMsg();
  expect(shown()).toEqual(['ok', 'hers', '1 < 2', 'second (sending)']);
});

it.each(['answer', 'drop'] as const)('shows a post once that a fetch brings before its %s', async (end) => {
  const { chat, write, posts, tell, shown, send } = await opened();
  await send('ok', 'ok');
  const id = write(ME, '<p>ok</p>');
  await chat.updateMsg();
  // Message 2 stands for the first post, which left when 1 was the highest id. The second is still
  // waiting and can't claim it, though its words are the same.
  expect(shown()).toEqual(['ok', 'ok', 'ok (sending)']);
  posts[0]![end](id);
  await settled();
  expect([shown(), tell.mock.calls]).toEqual([['ok', 'ok', 'ok (sending)'], []]);
});

it('keeps failed posts in their place through loads, unless the server had stored them', async () => {
  const { chat, write, posts, tell, shown, send } = await opened();
  await send('ok', 'stored');
  posts[0]!.drop();
  await settled();
  write(ME, 'stored');
  // No second dialog: this post was already written when the first failure was told.
  posts[1]!.drop();
  await settled();
  expect([shown(), tell.mock.calls.length]).toEqual([['ok', 'ok (failed)', 'stored (failed)'], 1]);
  await send('ok');
  posts[2]!.answer(write(ME, 'ok'));
  await chat.loadFirstMsg();
  // "stored" is matched with message 2. The failed "ok" left after id 1, so message 1 is too old
  // for it, and message 3 belongs to the post answered with it; it stays at place 1.5.
  expect(shown()).toEqual(['ok', 'ok (failed)', 'stored', 'ok']);
});

it('takes no old message for a post that failed before the first load', async () => {
  const { chat, write, posts, shown, send } = setUp();
  write(ME, 'ok', '2020-01-01 10:00:00');
  await send('ok');
  // It left with no id known, so only the date can tell: a message from 2020 lies far outside the
  // minute of clock slack.
  posts[0]!.drop();
  await chat.loadFirstMsg();
  expect(shown()).toEqual(['ok', 'ok (failed)']);
});

// A page holds 20. With 45 missed, reads bring 20, 20 and 5; with exactly 20 missed, a full page
// ending at id 2 needs one more, empty read. A first load takes a single page, so of 30 known
// messages the oldest 10 stay out.
it.each([
  [0, 45, 'updateMsg'],
  [1, 20, 'updateMsg'],
  [30, 45, 'updateMsg'],
  [30, 45, 'loadFirstMsg'],
] as const)('with %i messages known closes a gap of %i by %s', async (known, missed, read) => {
  const { chat, write, shown } = setUp();
  const texts = Array.from({ length: known + missed }, (_, index) => `m${index}`);
  for (const text of texts.slice(0, known)) write(ANA, text);
  await chat.loadFirstMsg();
  for (const text of texts.slice(known)) write(ANA, text);
  await chat[read]();
  expect(shown()).toEqual(texts.slice(Math.max(0, known - 20)));
});

it('follows news during the first load with one fetch', async () => {
  const { chat, write, line, shown } = setUp();
  let answer!: () => void;
  line.delay = new Promise((over) => (answer = over));
  void chat.loadFirstMsg();
  await settled();
  write(ANA, 'late');
  // Both calls come while the first read waits with an empty page, and share the one read that
  // follows it.
  const updates = [chat.updateMsg(), chat.updateMsg()];
  answer();
  await Promise.all(updates);
  expect([shown(), line.reads]).toEqual([['late'], 2]);
});

it('tells of a gap in the line once, and catches up', async () => {
  const { chat, write, line, tell, shown } = await opened();
  write(ANA, 'hers');
  line.isCut = true;
  await chat.updateMsg();
  await chat.updateMsg();
  line.isCut = false;
  await chat.updateMsg();
  expect([shown(), tell.mock.calls.length, chat.failed()]).toEqual([['ok', 'hers'], 1, undefined]);
});

it("sends nothing in the next user's name", async () => {
  const { posts, session, send } = await opened();
  await send('one', 'two');
  // The second post is still queued behind the first; once the answer lets it go on, it finds the
  // session ended and never reaches the server.
  session.abort();
  posts[0]!.answer(2);
  await settled();
  expect(posts).toHaveLength(1);
});
