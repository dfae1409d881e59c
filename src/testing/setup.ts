import { afterAll, vi } from 'vitest';

// Code that a test's screen has begun to fetch (`@defer`, a dialog) would fail the run if it came after its file's end.
afterAll(() => vi.dynamicImportSettled());
