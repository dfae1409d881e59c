import { globSync, readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { readDictionary, readFirstTexts } from './dictionaries';

/** What looks like a key in the app's sources: "'WALL_TITLE'". */
const keys = globSync('src/app/**/*.{ts,html}', { exclude: ['**/*.spec.ts'] }).flatMap((file) =>
  [...readFileSync(file, 'utf8').matchAll(/(['"])([A-Z\d]+(?:_[A-Z\d]+)+)\1/g)].map(([, , key]) => key!),
);

beforeEach(() => void vi.stubGlobal('fetch', async (address: string) => new Response(readFileSync(`src/${address}`))));
afterEach(() => void vi.unstubAllGlobals());

it.each(['es', 'en', 'zh'])('every text of a screen exists in the language %s', async (language) => {
  const texts = await readDictionary(language, await readFirstTexts(language));
  expect(keys.length).toBeGreaterThan(300);
  expect(keys.filter((key) => !texts[key])).toEqual([]);
});
