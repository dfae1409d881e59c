/*
 * Compares the real dictionary files, read from disk through a stubbed `fetch`: each Spanish key
 * needs a non-empty text in the other languages.
 */
import { readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { readTexts, textFiles } from './dictionaries';

const read = async (language: string) =>
  Object.assign({}, ...(await Promise.all(textFiles(language).map(readTexts)))) as Record<string, string>;

beforeEach(() => void vi.stubGlobal('fetch', async (address: string) => new Response(readFileSync(`src/${address}`))));
afterEach(() => void vi.unstubAllGlobals());

it.each(['en', 'zh'])('every text exists in the language %s', async (language) => {
  const [texts, spanish] = [await read(language), await read('es')];
  // Without this floor, Spanish files that failed to load would leave nothing to compare.
  expect(Object.keys(spanish).length).toBeGreaterThan(800);
  expect(Object.keys(spanish).filter((key) => !texts[key])).toEqual([]);
});
