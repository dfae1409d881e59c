/*
 * Signs out against a server that answers the sign-in and nothing after it, with a push withdrawal
 * that never settles either, and moves faked timers along to see when each limit takes effect.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { expect, it, onTestFinished, vi } from 'vitest';
import { fakeServer, result } from '../../../testing/fake-server';
import { NotificationpushService } from '../push/notificationpush.service';
import { OdooProvider } from '../server/odoo.provider';
import { SignOutService } from './sign-out.service';

const never = () => new Promise<void>(() => undefined);

it('on a dead line still asks for the end of the session, and is over after 5 s', async () => {
  const requests = fakeServer(({ url }) =>
    url.endsWith('/authenticate') ? result({ uid: 7, session_id: 'abc' }) : never(),
  );
  // The first request is the sign-in, which has no part in the end.
  const ended = () =>
    requests.slice(1).map(({ url, headers }) => [new URL(url).pathname, headers['X-Openerp-Session-Id']]);
  vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  vi.spyOn(TestBed.inject(NotificationpushService), 'unregister').mockImplementation(never);
  await TestBed.inject(OdooProvider).login('ana', 'ana');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const service = TestBed.inject(SignOutService);

  void service.signOut();
  // The withdrawal may take 3000 ms, so one millisecond earlier nothing has been sent.
  await vi.advanceTimersByTimeAsync(2999);
  expect(ended()).toEqual([]);
  await vi.advanceTimersByTimeAsync(2000);
  expect(ended()).toEqual([
    ['/web/session/destroy', 'abc'],
    ['/web/session/destroy', ''],
  ]);
  // 2999 + 2000 = 4999 ms: the abort comes at 5000, so the sign-out still waits.
  expect(service.running()).toBe(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(service.running()).toBe(false);
});
