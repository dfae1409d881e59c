/*
 * Works the chat screens by taps and typing, in steps that build on each other: the list must be
 * open before a row is found, and a chat before anything is written. Opening either one ends with
 * a wait for what the next step needs.
 */
import type { Page } from 'playwright-core';
import { type App, prepare } from './app.ts';

/** Another person's phone, signed in on the same server. */
export async function otherPhone({ context, url }: App, user: string, timezoneId = 'UTC'): Promise<Page> {
  const phone = await context
    .browser()!
    .newContext({ viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, timezoneId });
  // Has to come before the page is made: scripts added to a context run only in documents that
  // load afterwards.
  await prepare(phone);
  const page = await phone.newPage();
  await page.goto(url);
  await page.locator('input[name=user]').fill(user);
  await page.locator('input[name=password]').fill(user);
  await page.locator('.submit').tap();
  await page.locator('app-tabs').waitFor();
  return page;
}

/** From any screen with the menu button. */
export async function openChats(page: Page): Promise<void> {
  await page.locator('app-quor-menu-button button:visible').tap();
  await page.locator('.menu-user button').last().tap();
  await page.locator('.chat-row').first().waitFor();
}

/**
 * Part of a name matches too, whatever its case: `Ana` also finds `Mariana`, and a tap on two rows
 * throws.
 */
export const chatRow = (page: Page, name: string) =>
  page.locator('app-chat-row').filter({ has: page.locator('.chat-name', { hasText: name }) });

export async function openChat(page: Page, name: string): Promise<void> {
  await chatRow(page, name).locator('.chat-row').tap();
  await page.locator('app-messenger-view textarea:focus').waitFor();
}

export async function write(page: Page, text: string): Promise<void> {
  const box = page.locator('app-messenger-view textarea');
  await box.fill(text);
  await box.press('Enter');
}
