import type { App } from './app.ts';
import { rest } from './rest.ts';

/** Draws a finger over the screen, once that rests. */
export async function drag({ page, context }: App, [x, y]: [number, number], [right, down]: [number, number]) {
  await rest(page);
  const phone = await context.newCDPSession(page);
  const touch = async (type: 'touchStart' | 'touchMove' | 'touchEnd', part?: number) => {
    // A gesture takes one move a frame, and drops the others.
    await page.evaluate(() => new Promise(requestAnimationFrame));
    await phone.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: part === undefined ? [] : [{ x: x + right * part, y: y + down * part }],
    });
  };
  await touch('touchStart', 0);
  for (const part of [0.2, 0.4, 0.6, 0.8, 1]) await touch('touchMove', part);
  await touch('touchEnd');
}
