/** Resolves when the page has nothing else to do, or after `atMost` ms. */
export const idle = (atMost = 1000) =>
  new Promise<void>((done) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => done(), { timeout: atMost });
    else setTimeout(done, 50);
  });
