import { defineConfig } from 'vitest/config';

/** Enough for a busy machine; only a failure takes so long. */
const PATIENCE_MS = 60_000;

/** What a test logs matters only when it fails. */
export default defineConfig({ test: { silent: 'passed-only', testTimeout: PATIENCE_MS, hookTimeout: PATIENCE_MS } });
