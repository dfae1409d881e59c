/*
 * Pins how a record's name is cut and how a memo is turned into text. One test sends typed text
 * through htmlOfText and back, which holds the two conversions to each other.
 */
import { htmlOfText } from '@core/tools/plain-text';
import { expect, it } from 'vitest';
import { shortName, taskText, titleFrom } from './memo';

// The emoji takes units 30 and 31, so a cut at 30 would keep its first half; that is dropped too,
// and 29 letters remain.
it.each([
  ['x'.repeat(30), 'x'.repeat(30)],
  ['x'.repeat(31), `${'x'.repeat(30)}...`],
  [`${'x'.repeat(29)}😀`, `${'x'.repeat(29)}...`],
  ['a < b <i>', 'a < b <i>'],
])('cuts the name of %s', (text, name) => {
  expect(shortName(text, '...')).toBe(name);
});

it.each([
  ['<p>Salt &amp; pepper</p>\n<ul><li>One</li>\n<li><b>Two</b></li></ul>', 'Salt & pepper\nOne\nTwo'],
  ['<table><tr><td>One</td><td>Two</td></tr></table>', 'One Two'],
  ['<p>Hi</p><script>alert(1)</script><style>p {}</style>', 'Hi'],
  ['<p></p>', ''],
  [false as const, 'The <name>'],
])('reads the memo %s', (memo, text) => {
  expect(taskText({ memo, name: 'The <name>' })).toBe(text);
});

it('reads back what was typed', () => {
  const typed = 'a < b & <b>c</b>\n\n  "d"  &amp;';
  expect(taskText({ memo: `<p>${htmlOfText(typed)}</p>`, name: '' })).toBe(typed);
});

it('makes a title of one line, marked only where the text was cut', () => {
  // The markup is longer than 30 characters, but the limit counts only its text, here 8.
  expect(titleFrom('<h2 class="a-long-class-name">R&amp;D</h2><p>Plan</p>')).toBe('R&D Plan');
  expect(titleFrom(`<p>${'x'.repeat(40)}</p>`)).toBe(`${'x'.repeat(30)}...`);
});
