/*
 * Checks how `CommunicationService` keeps one poll open, carries the newest notification from
 * reply to reply, and adds up what is unread. The fake server leaves each poll open and hands its
 * answer function to the test, which thereby decides when news comes; other requests are answered
 * at once. Events are gathered from before the first call, so each test can compare the whole
 * list.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { fakeServer, result } from '../../../testing/fake-server';
import { until } from '../../../testing/waiting';
import { OdooProvider } from '../server/odoo.provider';
import { type ChatEvent, CommunicationService } from './communication.service';

/** Holds every poll until the test answers it. */
function setUp(counts: { news: unknown; chats: number[] } = { news: 0, chats: [] }) {
  // One entry for each poll that reached the server, with the `last` it sent. An entry stays after
  // its answer, so the length counts the polls made so far.
  const polls: { last: number; answer: (reply: unknown) => void }[] = [];
  fakeServer(({ url, body }) => {
    if (url.endsWith('/longpolling/poll')) {
      const { last } = (JSON.parse(body) as { params: { last: number } }).params;
      return new Promise((answer) => polls.push({ last, answer }));
    }
    if (url.endsWith('/news_count')) return result(counts.news);
    if (url.endsWith('/client_action')) {
      const channels = counts.chats.map((message_unread_counter) => ({ message_unread_counter }));
      return result({ channel_slots: { channel_direct_message: channels } });
    }
    // Serves whatever else is asked for, such as the sign-in in the test of the next session.
    return result({ uid: 1, session_id: 's', user_context: {} });
  });

  const service = TestBed.inject(CommunicationService);
  const events: ChatEvent[] = [];
  service.getChatEvents().subscribe((event) => events.push(event));
  return { service, polls, events, odoo: TestBed.inject(OdooProvider) };
}

describe('the wait for news', () => {
  it('is one at a time, goes on after each list and remembers the newest', async () => {
    const { service, polls, events } = setUp();
    service.poll();
    // The second call must find the first wait still running and add no poll.
    service.poll();
    await until(() => polls.length === 1);
    polls[0]!.answer(result([{ id: 4 }, { id: 9 }]));
    await until(() => polls.length === 2);
    polls[1]!.answer(result([]));
    await until(() => polls.length === 3);
    // The first reply raises `last` from 0 to 9. The empty one has no newest id and counts as 0,
    // so the higher 9 stays; it is still published as an update.
    expect(polls.map(({ last }) => last)).toEqual([0, 9, 9]);
    expect(events).toEqual([{ event: 'communication:poll_update' }, { event: 'communication:poll_update' }]);
  });

  it('ends with anything but a list, until it is started again', async () => {
    const { service, polls, events } = setUp();
    service.poll();
    await until(() => polls.length === 1);
    polls[0]!.answer(result(false));
    // There is no event to wait for when nothing should happen: a poll sent by mistake gets this
    // time to show up.
    await new Promise((over) => setTimeout(over, 20));
    expect([polls.length, events.length]).toEqual([1, 0]);
    service.poll();
    await until(() => polls.length === 2);
  });

  it('starts anew with the next session', async () => {
    const { service, polls, events, odoo } = setUp();
    service.poll();
    await until(() => polls.length === 1);
    polls[0]!.answer(result([{ id: 9 }]));
    await until(() => polls.length === 2);
    await odoo.login('luis', 'luis');
    // Notices the new session, drops the wait of the old one and sets `last` back to 0.
    service.poll();
    // Comes too late: nobody listens to the old poll any more, so 10 neither becomes `last` nor
    // adds a second event.
    polls[1]!.answer(result([{ id: 10 }]));
    await until(() => polls.length === 3);
    expect(polls[2]!.last).toBe(0);
    expect(events).toHaveLength(1);
  });
});

describe('the unread counts', () => {
  it('add up notices and direct chats and tell everyone', async () => {
    const { service, events } = setUp({ news: 2, chats: [3, 0, 1] });
    const count = { notification: 2, chats: 4, total: 6 };
    expect(await service.getNewsCommunicationCount()).toEqual(count);
    // The count ends by starting a poll, but the fake server holds it, so no update event joins
    // this one.
    expect(events).toEqual([{ event: 'notification:update:menu', ...count }]);
  });

  it('of 0 tell nobody', async () => {
    const { service, events } = setUp();
    expect(await service.getNewsCommunicationCount()).toEqual({ notification: 0, chats: 0, total: 0 });
    expect(events).toEqual([]);
  });
});
