import type { Page } from 'playwright-core';
import { until } from './app.ts';

/** The record's name in the header of the view that is shown. */
export const title = (page: Page) => page.locator('.view-title:visible');

/** Its state. */
export const badge = (page: Page, state: string) =>
  page.locator('.view-stage:visible').getByText(state, { exact: true });

/** A button of the header, or a counter. */
export const button = (page: Page, label: string) =>
  page.locator('app-page-header, app-counter').getByLabel(label, { exact: true }).filter({ visible: true });

export const row = (page: Page, label: string) => page.locator('app-field-row:visible', { hasText: label });

/** A button at the view's foot. */
export const action = (page: Page, label: string) =>
  page.locator('.view-toolbar:visible').getByText(label, { exact: true });

/** Waits until the foot offers these actions and no others. */
export const offers = (page: Page, ...labels: string[]) =>
  until(async () => String(await page.locator('.view-toolbar:visible button').allInnerTexts()) === String(labels));

/** What is typed into for a field of the form that is shown. */
export const input = (page: Page, field: string) => page.locator(`edit-field[name=${field}]:visible input`);
