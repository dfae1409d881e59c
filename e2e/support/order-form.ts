/*
 * Fills in a form and its lines. A field's button opens a modal whose search narrows the options
 * before one is picked; a new line takes the same path inside its own editor, and is done when its
 * card shows.
 */
import type { Page } from 'playwright-core';
import { action, input } from './record-parts.ts';
import { agree, pick } from './records.ts';

export const line = (page: Page, name: string) => page.locator('line-card:visible', { hasText: name });
export const lineButton = (page: Page, label: string) =>
  page.locator('line-editor:visible').getByText(label, { exact: true });
export const formIsLeft = (page: Page) => page.locator('record-edit').waitFor({ state: 'detached' });

export async function act(page: Page, label: string): Promise<void> {
  await action(page, label).tap();
  await agree(page);
}

/** Chooses in a list that is too long to show the option without a search. */
export async function find(page: Page, field: string, option: string): Promise<void> {
  await page.locator(`edit-field[name=${field}]:visible button`).first().tap();
  await page.locator('ion-modal input[type=search]').fill(option);
  await pick(page, option);
}

export async function addLine(page: Page, product: string, quantity: string): Promise<void> {
  await lineButton(page, 'Agregar').tap();
  await find(page, 'product_id', product);
  // The field may have either name; `or` takes the one that is there, and filling throws if both
  // are.
  await input(page, 'product_qty').or(input(page, 'product_uom_qty')).fill(quantity);
  await lineButton(page, 'Guardar').tap();
  // Two cards with this text would make the wait throw.
  await line(page, product).waitFor();
}
