/*
 * Pins down what the rich text editor may hold and what goes back to the server. Tables of
 * examples cover the cleaning of HTML, typed link addresses and video pages. The last test sends a
 * text through `editableHtml` and `withoutFences` and expects it back unchanged.
 */
import { expect, it } from 'vitest';
import { editableHtml, linkAddress, videoFrame, withoutFences } from './editable-html';

// Each pair is the HTML given and the HTML held. A frame's own `sandbox` is replaced, not kept,
// and a source that may not be fetched moves to a `data-held-` attribute at the end of the
// element. A style is held back only if it could fetch something, be it through an escape such as
// `u\72l(`.
it.each([
  ['<p class="lead"><a href="/x" target="_blank">x</a></p>', '<p class="lead"><a href="/x" target="_blank">x</a></p>'],
  ['<p onclick="a()">x</p><script>a()</script><style>* {}</style>', '<p>x</p>'],
  ['<a href="javascript:a()">x</a><form><button popovertarget="y">b</button></form>', '<a>x</a>b'],
  ['<iframe src="//out.example" srcdoc="<b>"></iframe>', '<iframe src="//out.example" sandbox=""></iframe>'],
  [
    '<iframe src="/embed/x" sandbox="allow-same-origin"></iframe>',
    '<iframe src="/embed/x" sandbox="allow-scripts allow-presentation"></iframe>',
  ],
  [
    '<iframe src="/web/content/..%2fact" style="background: url(/web/act)"></iframe>',
    '<iframe sandbox="" data-held-src="/web/content/..%2fact" data-held-style="background: url(/web/act)"></iframe>',
  ],
  ['<img src="/web/image/7"><img src="/web/act">', '<img src="/web/image/7"><img data-held-src="/web/act">'],
  ['<p style="background: url(/web/act)">x</p>', '<p data-held-style="background: url(/web/act)">x</p>'],
  ['<p style="--x: u\\72l(/web/act)">x</p>', '<p data-held-style="--x: u\\72l(/web/act)">x</p>'],
  ['<font color="red">x</font>', '<font><span style="color: red;" class="color">x</span></font>'],
  ['<font style="background-color: red">x</font>', '<font><span style="background-color: red;">x</span></font>'],
])('lets the editor have %s', (html, held) => {
  const box = document.createElement('div');
  box.append(editableHtml(html));
  expect(box.innerHTML).toBe(held);
});

it.each([
  [' acme.example/a ', 'https://acme.example/a'],
  ['acme.example:8080/a', 'https://acme.example:8080/a'],
  ['ana@acme.example', 'mailto:ana@acme.example'],
  ['http://acme.example', 'http://acme.example'],
  ['javascript:alert(1)', undefined],
  ['two words', undefined],
  ['', undefined],
])('makes a link of "%s"', (typed, address) => {
  expect(linkAddress(typed)).toBe(address);
});

// The video's id may follow other parameters, and whatever comes after it is dropped. The last
// address matches no known page, so its frame would get an empty sandbox and none is returned.
it.each([
  ['https://www.youtube.com/watch?t=3&v=a-1', 'https://www.youtube.com/embed/a-1'],
  ['https://youtu.be/a-1?t=3', 'https://www.youtube.com/embed/a-1'],
  ['https://vimeo.com/42', 'https://player.vimeo.com/video/42'],
  ['https://www.dailymotion.com/video/x7a?playlist=1', 'https://www.dailymotion.com/embed/video/x7a'],
  ['https://videos.example/7', undefined],
])('plays %s', (address, player) => {
  expect(videoFrame(address)?.src).toBe(player);
});

it('saves a text without the fences around its frames', () => {
  // The comparison is exact, and attributes given back land at the end of their element, hence
  // `src` after `alt` and `background` after `style`. The words `sandbox="x"` in the paragraph are
  // plain text and have to survive.
  const text =
    '<p>sandbox="x"</p><iframe src="https://videos.example/7" width="9"></iframe>' +
    '<img alt="" src="/web/act"><table style="color: red" background="/web/act"></table>';
  const box = document.createElement('div');
  box.append(editableHtml(text));
  // Without this, the next line would also pass if neither function did anything.
  expect(box.innerHTML).not.toBe(text);
  expect(withoutFences(box.innerHTML)).toBe(text);
});
