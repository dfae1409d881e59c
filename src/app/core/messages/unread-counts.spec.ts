/*
 * Checks that `UnreadCounts` shares one count among all who ask, and what each kind of chat event
 * makes it do. The number of requests for notices tells how often it really counted.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { fakeServer, result } from '../../../testing/fake-server';
import { until } from '../../../testing/waiting';
import { UsersService } from '../session/users.service';
import { CommunicationService } from './communication.service';
import { UnreadCounts } from './unread-counts';

/**
 * Without chats, the total is the number of notices alone.
 */
const noChats = { channel_direct_message: [], channel_channel: [], channel_private_group: [] };

it('counts once for all who show the number, and again when something changes', async () => {
  let unread = 4;
  const requests = fakeServer(({ url }) => {
    // Stays open for good, so that no reply to a poll sets off a count of its own.
    if (url.endsWith('/poll')) return new Promise(() => undefined);
    if (url.endsWith('/news_count')) return result(unread);
    if (url.endsWith('/client_action')) return result({ channel_slots: noChats });
    if (url.endsWith('/authenticate')) return result({ uid: 7, username: 'ana', user_context: { uid: 7 } });
    return result([]);
  });

  const [counts, communication] = [TestBed.inject(UnreadCounts), TestBed.inject(CommunicationService)];
  const counted = () => requests.filter(({ url }) => url.endsWith('/news_count')).length;

  await TestBed.inject(UsersService).login('', 'ana', 'ana');
  counts.keepFollowing();
  await Promise.all([counts.refresh(), counts.refresh()]);
  expect([counts.counts().total, counted()]).toEqual([4, 1]);

  // This event brings its numbers along: 3 is shown without a request, though the server would
  // still say 4.
  communication.setChatEvents({ event: 'notification:update:menu', notification: 1, chats: 2, total: 3 });
  expect([counts.counts().total, counted()]).toEqual([3, 1]);

  unread = 0;
  // This one has no total, so the server is asked a second time.
  communication.setChatEvents({ event: 'communication:poll_update' });
  await until(() => counts.counts().total === 0);
  expect(counted()).toBe(2);
});
