import { defineConfig } from 'vitest/config';

/** What a test logs matters only when it fails. */
export default defineConfig({ test: { silent: 'passed-only' } });
