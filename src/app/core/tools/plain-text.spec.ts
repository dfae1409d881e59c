/*
 * Checks both ways between typed text and HTML, and which HTML counts as formatted. The cases need
 * a DOM, since the HTML is parsed rather than compared as a string.
 */
import { expect, it } from 'vitest';
import { htmlOfText, isFormatted, textOfHtml } from './plain-text';

it('shows a typed text as it was typed', () => {
  const typed = 'Fish & "chips" <3\r\n<img src=x onerror=alert(1)>\n\nAna';
  const shown = document.createElement('div');
  shown.innerHTML = htmlOfText(typed);
  expect(shown.querySelectorAll(':not(br)')).toHaveLength(0);
  // The \r\n counts as one break and the \n\n as two, which makes three.
  expect(shown.querySelectorAll('br')).toHaveLength(3);
  expect(shown.textContent).toBe('Fish & "chips" <3<img src=x onerror=alert(1)>Ana');
});

// In the fourth case the <br> of the empty paragraph adds its own line break to that of the block
// edges, hence two after "One".
it.each([
  [htmlOfText('1 < 2 > 0 <b>&amp;\n  two'), '1 < 2 > 0 <b>&amp;\n  two'],
  ['<p>One <b>bold</b>\nline</p>\n  <p>two<br/>three</p>', 'One bold line\ntwo\nthree'],
  ['<p>Hi</p><script>alert(1)</script><style>p {}</style><img src=x onerror=alert(1)>', 'Hi'],
  ['<p>One</p><p><br></p><p>three<br></p><p>four</p>', 'One\n\nthree\nfour'],
  ['One<div>two<div><p> </p>three</div></div>four', 'One\ntwo\nthree\nfour'],
  [false as const, ''],
])('reads %j as %j', (html, text) => expect(textOfHtml(html)).toBe(text));

// Attributes with empty values don't count as formatting.
it.each([
  ['<p style="" class="">One<br></p>\n<div><span>&lt;b&gt;</span></div>', false],
  [htmlOfText('<b>One</b>\n& two'), false],
  ['<p style="text-align: center">One</p>', true],
  ['<p>One <b>two</b></p>', true],
  ['<ul><li>One</li></ul>', true],
])('%s is formatted: %s', (html, formatted) => expect(isFormatted(html)).toBe(formatted));
