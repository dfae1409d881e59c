import { expect, it } from 'vitest';
import { ChatList } from './chat-list';

it('sorts chats by their last message, those without one last, and keeps all through a failure', async () => {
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

  for (const next of ['nothing', 2, 'users', 'lists']) {
    failing.add(next);
    await list.updateAll();
    expect(shown()).toEqual([1, [2, 'a b'], [4, 'a b'], [1, 'a b'], [3, '']]);
  }
  expect(list.failed()).toEqual({ failure: 'lists' });
});
