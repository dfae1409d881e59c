import { vi } from 'vitest';

/** The runner's own second is too short for a busy machine; only a failure takes so long. */
const PATIENCE = { timeout: 20_000 };

/** Waits until the expectations hold. */
export const eventually = <T>(check: () => T | Promise<T>) => vi.waitFor(check, PATIENCE);

/** Waits until something is so. */
export const until = <T>(isSo: () => T | Promise<T>) => vi.waitUntil(isSo, PATIENCE);
