import type { BrowserContext, Page } from 'playwright-core';

/**
 * Makes every tap in a sheet or menu wait until that has come to rest. One that is about to move looks still to the
 * driver, and the tap would land on the next row. A dialog's field waits too: the kit takes its focus once it has come.
 */
export async function guardSheets(context: BrowserContext): Promise<void> {
  await context.addInitScript(() => {
    const guard = new CSSStyleSheet();
    guard.replaceSync(`
      :is(ion-modal, ion-popover):not([data-rests]) * { pointer-events: none !important }
      ion-alert:not([data-rests]) input { visibility: hidden }
    `);
    document.adoptedStyleSheets.push(guard);
    for (const event of ['ionModalDidPresent', 'ionPopoverDidPresent', 'ionAlertDidPresent']) {
      addEventListener(event, ({ target }) => (target as Element).setAttribute('data-rests', ''));
    }
  });
}

/** Keys, made-up clicks and measures don't wait for a sheet by themselves. */
export const sheetRests = (page: Page) => page.locator('ion-modal[data-rests]').waitFor();

/** Searches in the sheet of a choice, and waits until the rows that don't match have made way. */
export async function searchInSheet(page: Page, words: string): Promise<void> {
  const sheet = page.locator('ion-modal[data-rests] app-select-sheet');
  await sheet.locator('.search input').fill(words);
  await sheet.locator('.option', { hasText: words }).first().waitFor();
  await sheet.locator('.option', { hasNotText: words }).first().waitFor({ state: 'detached' });
}
