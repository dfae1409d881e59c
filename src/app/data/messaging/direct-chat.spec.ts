/*
 * Runs the direct chat service against a router and a server whose answers the test gives by hand.
 * This lets a second tap or a change of screen fall between a request and its answer.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { expect, it } from 'vitest';
import { askedServer } from '../../../testing/asked-server';
import { DirectChatService } from './direct-chat.service';

async function onCard() {
  const { odoo, loading, asked } = askedServer();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: OdooProvider, useValue: { ...(odoo as object), session: new AbortController().signal } },
      { provide: LoadingService, useValue: loading },
    ],
  });
  const chats = TestBed.inject(DirectChatService);
  const router = TestBed.inject(Router);
  await router.navigateByUrl('/card');
  return { chats, router, loading, asked };
}

// A false answer makes the service throw. That costs one dialog, or none where silent, and the
// address stays on the card.
it.each([
  [{ id: 7 }, false, '/app/chat/communication-messenger-view/7', 0],
  [false, false, '/card', 1],
  [false, true, '/card', 0],
])('answered with %j (silent: %j) ends on %s', async (answer, silent, address, errors) => {
  const { chats, router, loading, asked } = await onCard();
  const opening = chats.launchDirectChat(5, '/card', { silent });
  void chats.launchDirectChat(6, '/card');
  // The third argument of the one call is [[5]]; the tap for partner 6 sent nothing, since the
  // first was still awaited.
  expect(asked.map(({ args }) => args[2])).toEqual([[[5]]]);
  await asked[0]!.answer(answer);
  await opening;
  expect([router.url, loading.showError.mock.calls.length]).toEqual([address, errors]);
});

it('an opening whose screen was left leads nowhere, and holds up no other', async () => {
  const { chats, router, asked } = await onCard();
  const first = chats.launchDirectChat(5);
  await router.navigateByUrl('/other');
  const second = chats.launchDirectChat(6);
  // The late answer finds its screen gone and returns before navigating. Its cleanup must leave
  // the waiting mark alone, which belongs to the second opening by now.
  await asked[0]!.answer({ id: 7 });
  await first;
  expect(router.url).toBe('/other');
  await asked[1]!.answer({ id: 8 });
  await second;
  expect(router.url).toBe('/app/chat/communication-messenger-view/8');
});
