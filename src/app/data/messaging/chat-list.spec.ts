/*
 * Drives `ChatList` with a small fake server in place of the messaging service. One test makes the
 * server's answers fail one after another and expects the shown lists to stay; the other records
 * which questions a read asks.
 */
import { expect, it, vi } from 'vitest';
import { ChatList } from './chat-list';

it('sorts chats by their last message, those without one last, and keeps all through a failure', async () => {
  // Chats 1 and 4 share a date, and 3 has none. Direct chats are reversed before the stable sort,
  // so 4 comes before 1: 2, 4, 1, 3.
  const dates: Record<number, string> = {
    1: '2026-01-02 10:00:00',
    2: '2026-01-03 10:00:00',
    4: '2026-01-02 10:00:00',
  };
  const failing = new Set<unknown>();
  const reply = async <T>(what: unknown, answer: T) => (failing.has(what) ? Promise.reject(what) : answer);
  const chats = [1, 2, 3, 4].map((id) => ({ id }));
  const list = new ChatList({
    activeUsers: () => reply('users', [{ id: 9 }]),
    channels: () => reply('lists', { channel_direct_message: chats, channel_channel: [], channel_private_group: [] }),
    lastMessage: (id: number) => reply(id, dates[id] ? { date: dates[id], body: '<p>a</p><p>b</p>' } : undefined),
  } as never);
  const shown = () => [
    list.partners_datas().length,
    ...list.messenger_datas().map(({ id }) => [id, list.previews()[id]?.text]),
  ];

  // Failures add up: the first round fills the list, and by the last one the preview of 2, the
  // users and the lists all reject.
  for (const next of ['nothing', 2, 'users', 'lists']) {
    failing.add(next);
    await list.updateAll();
    expect(shown()).toEqual([1, [2, 'a b'], [4, 'a b'], [1, 'a b'], [3, '']]);
  }
  expect(list.failed()).toEqual({ failure: 'lists' });
});

it('follows the news with as few questions as it can', async () => {
  vi.useFakeTimers();
  const channels = [1, 2].map((id) => ({ id, message_unread_counter: 0, seen_message_id: 5 }));
  const asked: unknown[] = [];
  const list = new ChatList({
    activeUsers: async () => asked.push('users') && [],
    channels: async () => ({ channel_direct_message: channels, channel_channel: [], channel_private_group: [] }),
    lastMessage: async (id: number) => void asked.push(id),
  } as never);
  const askedBy = async (read: () => Promise<void>) => {
    asked.length = 0;
    await read();
    return [...asked];
  };
  const follow = () => askedBy(() => list.follow());

  expect(await follow()).toEqual(['users', 2, 1]);
  expect(await follow()).toEqual([]);
  channels[0] = { ...channels[0]!, message_unread_counter: 1 };
  expect(await follow()).toEqual([1]);
  channels[1] = { ...channels[1]!, seen_message_id: 6 };
  expect(await follow()).toEqual([2]);
  // Exactly `PRESENCE_MS`: the age is no longer below the limit, so the users are due, while
  // unchanged counters leave the previews alone.
  vi.advanceTimersByTime(150_000);
  expect(await follow()).toEqual(['users']);
  expect(await askedBy(() => list.updateAll())).toEqual(['users', 2, 1]);
  vi.useRealTimers();
});
