/** Resolves when the page has nothing else to do, or after `atMost` ms. */
export const idle = (atMost = 1000) =>
  new Promise<void>((done) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => done(), { timeout: atMost });
    else setTimeout(done, 50);
  });

/** While anything moves, the browser offers only the rest of a frame; otherwise 50 ms. */
const LONGER_THAN_A_FRAME_MS = 30;

/** Resolves when nothing scrolls, slides or is typed, however long that takes. */
export async function stillness(): Promise<void> {
  if (!('requestIdleCallback' in globalThis)) return idle();
  const spareTime = () => new Promise<number>((done) => requestIdleCallback((spare) => done(spare.timeRemaining())));
  while ((await spareTime()) < LONGER_THAN_A_FRAME_MS);
}
