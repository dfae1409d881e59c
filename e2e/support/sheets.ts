import type { Page } from 'playwright-core';

/** Searches in the sheet of a choice, and waits until the rows that don't match have made way. */
export async function searchInSheet(page: Page, words: string): Promise<void> {
  const sheet = page.locator('app-select-sheet');
  await sheet.locator('.search input').fill(words);
  await sheet.locator('.option', { hasText: words }).first().waitFor();
  await sheet.locator('.option', { hasNotText: words }).first().waitFor({ state: 'detached' });
}
