import { afterAll, vi } from 'vitest';

// The files that a worker runs share one document: none may meet what another has left behind.
afterAll(async () => {
  // Code that a test's screen has begun to fetch (`@defer`, a dialog) would fail the run if it came after its file's end.
  await vi.dynamicImportSettled();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  document.body.replaceWith(document.createElement('body'));
  localStorage.clear();
  sessionStorage.clear();
});
