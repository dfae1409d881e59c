/*
 * Checks `shareLink` with and without the slashes at the join, and with a page of `false`, which
 * must give the server without its closing slash.
 */
import { expect, it } from 'vitest';
import { shareLink } from './share-social-menu.component';

it.each([
  ['https://velquin.example/', '/business/acme-7', 'https://velquin.example/website/share/business/acme-7'],
  ['https://velquin.example', 'business/acme-7', 'https://velquin.example/website/share/business/acme-7'],
  ['https://velquin.example/', false as const, 'https://velquin.example'],
])('a record at %s under %s is shared as %s', (server, page, link) => {
  expect(shareLink(server, page)).toBe(link);
});
