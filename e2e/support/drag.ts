import { type App, until } from './app.ts';

/** Draws a finger over the screen, once no overlay lies there and nothing slides. */
export async function drag({ page, context }: App, [x, y]: [number, number], [right, down]: [number, number]) {
  await until(() => page.evaluate(isFree, { x, y }));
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

/** A screen that slides has a cover of its own. */
const isFree = ({ x, y }: { x: number; y: number }) =>
  !document
    .elementFromPoint(x, y)
    ?.matches('ion-router-outlet, .ion-page, ion-loading, ion-loading *, ion-alert, ion-alert *');
