/*
 * Follows messages from Ana to the demo user, first from a second phone and then through direct
 * calls to the server. The requests for one incoming message are counted twice under the same aim,
 * with 50 chats added in between. After a thousand more messages the open chat is typed in,
 * scrolled and sent from, and that order matters: the text typed for the frames is what Enter
 * sends at the end.
 */
import { type App, until } from '../e2e/support/app.ts';
import { openChat, openChats, otherPhone, write } from '../e2e/support/chats.ts';
import { Client } from '../server/http/client.ts';
import type { Bench } from './support/bench.ts';
import { FRAME_MS, framesDuring, framesWhileScrolling, median, requestsDuring, timeUntil } from './support/measure.ts';

const DEMO_WITH_ANA = 1;

/** A message arrives at once and costs the same however many chats there are; a long chat stays smooth. */
export default async function (bench: Bench): Promise<void> {
  const app = await bench.open({ pollSeconds: 50 });
  const [ana] = await Promise.all([otherPhone(app, 'ana'), app.signIn('demo')]);
  await Promise.all([openChats(app.page), openChats(ana)]);
  await Promise.all([openChat(app.page, 'Ana Lucía'), openChat(ana, 'María Fernanda')]);
  // The text differs from take to take, since `timeUntil` throws if it is shown beforehand. Ana
  // writes on another page, so the clock starts at the call and not at a tap.
  const arrival = (text: string) => timeUntil(app, () => write(ana, text), { css: 'app-bubble', text });
  bench.row('from send to the other screen', await median(5, (take) => arrival(`Hola ${take}`)), 'ms', 1000);
  await ana.close();

  const [asAna, asDemo] = await Promise.all(['ana', 'demo'].map((login) => Client.of(app.url, login)));
  const post = (body: string) =>
    asAna.rpc('/web/dataset/call_kw', {
      model: 'mail.channel',
      method: 'message_post',
      args: [DEMO_WITH_ANA],
      kwargs: { body },
    });
  // Quiet before, so that stragglers of earlier work aren't counted, and quiet after, so that
  // calls which follow the bubble are. The bench's own `message_post` is taken out.
  const cost = async (text: string) => {
    await quiet(app);
    const asked = await requestsDuring(app, async () => {
      await post(text);
      await app.page.locator('app-bubble', { hasText: text }).waitFor();
      await quiet(app);
    });
    return asked.filter(({ params }) => params['method'] !== 'message_post').length;
  };
  bench.row('requests for an incoming message', await cost('Una más'), '', 3);
  for (let partner = 2501; partner <= 2550; partner++)
    await asDemo.call('mail.channel', 'channel_get_and_minimize', [[partner]]);
  bench.row('the same with 50 more chats', await cost('Y otra'), '', 3);

  // Posted one by one, which keeps them in order: once the bubble of number 1000 is there, the
  // page has caught up.
  for (let count = 1; count <= 1000; count++) await post(`Mensaje ${count}, que ocupa un poco más de una línea.`);
  await until(async () => (await app.page.locator('app-bubble', { hasText: 'Mensaje 1000,' }).count()) > 0);
  await quiet(app);
  const typing = await framesDuring(app, () =>
    app.page.keyboard.type('Escribo sin prisa un mensaje que llega a la segunda línea', { delay: 60 }),
  );
  bench.row('work a frame, typing under 1,000 messages', typing.work, 'ms', FRAME_MS);
  // The step is negative because the newest messages stand at the bottom; a scroll that moves
  // nothing throws.
  const scrolling = await framesWhileScrolling(app, 'app-messenger-view .messages', { step: -33 });
  bench.row('work a frame, scrolling in them', scrolling.work, 'ms', FRAME_MS);
  const sending = await timeUntil(app, () => app.page.keyboard.press('Enter'), {
    css: 'app-bubble:last-child',
    text: 'Escribo',
  });
  bench.row('from Enter to the own bubble there', sending, 'ms', 200);
}

/** Waits until the app has asked nothing for a second. */
async function quiet(app: App): Promise<void> {
  // The count starts from 0, so a log that already holds 7 requests takes two rounds: 0 against 7,
  // then 7 against 7. An empty one is done after the first.
  for (let known = -1, asked = 0; known !== asked; asked = (await app.requests()).length) {
    known = asked;
    await app.page.waitForTimeout(1000);
  }
}
