/*
 * Pins down what is left of server HTML after cleaning, and which HTML fields count as empty.
 * Tables pair an input with its exact result, first for whole markup, then for the attributes that
 * decide where a link leads and what a frame may do. One test renders the component to see a tap
 * reach the link service.
 */
import { TestBed } from '@angular/core/testing';
import { ClickToolService } from '@data/links/click-tool.service';
import { describe, expect, it, vi } from 'vitest';
import { until } from '../../../../testing/waiting';
import { cleanHtml } from './clean-html';
import { isEmptyHtml } from './empty-html';
import { HtmlViewComponent } from './html-view.component';

/**
 * Being the page's own origin, it lets `/embed/x1` pass as the server's own frame even where the
 * tests run over http.
 */
const server = location.origin;
/**
 * No `videoTitle` is given, so iframes aren't among the allowed tags and the table below expects
 * them gone. The box is needed because a fragment has no `innerHTML`.
 */
function clean(html: string): string {
  const box = document.createElement('div');
  box.append(cleanHtml(html, { server }));
  return box.innerHTML;
}

// `/web/image/../session/logout` becomes `/web/session/logout` when the address is parsed, before
// `isPicture` judges it. Parsing leaves an encoded slash such as `%2f` as it is, so those cases
// rest on `isPicture` alone.
it.each([
  ['Hello <b>Ana</b><script>alert(1)</script>', 'Hello <b>Ana</b>'],
  ['<p onclick="alert(1)" class="unseen" id="app">Hello</p>', '<p>Hello</p>'],
  ['<svg><script>alert(1)</script></svg><math><mi>x</mi></math>', ''],
  ['<style>* { display: none }</style><form action="/out"><button>Pay</button></form>', 'Pay'],
  ['<p style="color: red; position: fixed; inset: 0; width: 5000px">Big</p>', '<p style="color: red">Big</p>'],
  ['<p style="font-size: 24px; margin-left: 48px">x</p>', '<p style="font-size: 24px; margin-left: 48px">x</p>'],
  ['<p style="font-size: 900px; margin-left: -48px">x</p>', '<p style="">x</p>'],
  ['<b style="list-style: url(https://spy.example)">b</b>', '<b style="">b</b>'],
  ['<a href="https://out.example">Out</a>', '<a data-link="https://out.example/" role="link" tabindex="0">Out</a>'],
  ['<iframe src="https://out.example"></iframe>', ''],
  ['<img src="javascript:alert(1)" onerror="alert(1)">', ''],
  ['<img src="/web/image/7" onerror="alert(1)">', `<img src="${server}/web/image/7" loading="lazy">`],
  ['<img src="//out.example/a.png">', '<img src="https://out.example/a.png" loading="lazy">'],
  ['<img src="/web/static/a%20b.png">', `<img src="${server}/web/static/a%20b.png" loading="lazy">`],
  ['<img src="/web/session/logout"><img src="/web/image/../session/logout">', ''],
  ['<img src="/x/static/%2e%2E/.%2e/web/session/logout"><img src="/x/static\\..\\..\\web/session/logout">', ''],
  ['<img src="/x/static/..%2F..%2Fweb/session/logout"><img src="/x/static/%252e./..%255cweb/session/logout">', ''],
  ['<img src="/web/image/..%2fsession/logout"><img src="/web/session/logout?/web/static/">', ''],
])('cleans %s', (html, shown) => {
  // Whole markup is compared, so the order in which the cleaner sets attributes counts. In the
  // style cases 24px and 48px are within their limits of 48 and 192, while 900px is over and -48px
  // fails the pattern for its minus; with nothing kept, an empty style attribute remains.
  expect(clean(html)).toBe(shown);
});

describe('links and videos', () => {
  it.each([
    ['/groups/acme-5', `${server}/groups/acme-5`],
    ['//out.example/x', 'https://out.example/x'],
    ['mailto:ana@velquin.example', 'mailto:ana@velquin.example'],
    ['javascript:alert(1)', undefined],
    ['#top', undefined],
  ])('keeps the link %s as something to tap', (href, address) => {
    const box = document.createElement('div');
    box.append(cleanHtml(`<a href="${href}" target="_blank">x</a>`, { server }));
    expect(box.firstElementChild?.hasAttribute('href')).toBe(false);
    // Undefined stands for a link whose text stays but which no longer leads anywhere.
    expect((box.firstElementChild as HTMLElement).dataset['link']).toBe(address);
  });

  it.each([
    ['//www.youtube.com/embed/x1', 'allow-scripts allow-presentation allow-same-origin'],
    ['https://www.youtube.com/redirect?q=https://out.example', ''],
    ['https://www.youtube.com/embed/../redirect?q=https://out.example', ''],
    ['https://www.youtube.com.out.example/embed/x1', ''],
    ['https://videos.example/x1', ''],
    ['/embed/x1', 'allow-scripts allow-presentation'],
    ['/web/content/7', ''],
    ['/web/content/..%2fsession/logout', undefined],
    ['http://videos.example/x1', undefined],
    ['data:text/html,<script>alert(1)</script>', undefined],
  ])('locks the frame of %s in', (src, sandbox) => {
    // A `srcdoc` would take precedence over the checked `src`, so it must not survive.
    const frame = cleanHtml(`<iframe src="${src}" srcdoc="<script>alert(1)</script>"></iframe>`, {
      server,
      videoTitle: 'Video',
    });
    // Three outcomes are told apart: a list of permissions, an empty string for a frame that stays
    // under full restrictions, and undefined for a frame that was removed. So `videos.example`
    // stays over https and goes over http.
    expect(frame.querySelector('iframe')?.getAttribute('sandbox')).toBe(sandbox);
    expect(frame.querySelector('[srcdoc]')).toBeNull();
  });

  it('names a video that has no title', () => {
    const html = '<iframe src="/web/content/7"></iframe><iframe src="/web/content/8" title="The fair"></iframe>';
    const frames = cleanHtml(html, { server, videoTitle: 'Video' }).querySelectorAll('iframe');
    expect([...frames].map(({ title }) => title)).toEqual(['Video', 'The fair']);
  });

  it('follows a tapped link by itself', async () => {
    const tapped = vi.fn();
    TestBed.overrideProvider(ClickToolService, { useValue: { openServerLink: tapped } });
    const fixture = TestBed.createComponent(HtmlViewComponent);
    fixture.componentRef.setInput('html', '<a href="https://velquin.example/groups/acme-5">See <b>Acme</b></a>');
    // The cleaner arrives by a dynamic import, so the view may be empty at first; change detection
    // has to run again before the text is there.
    const name = await until(() => (fixture.detectChanges(), fixture.nativeElement.querySelector('b')));
    // The tap lands on the bold name inside the link, so the view has to find the address on an
    // element further out.
    (name as HTMLElement).click();
    expect(tapped).toHaveBeenCalledWith('https://velquin.example/groups/acme-5');
  });
});

it.each([
  [false, true],
  ['', true],
  [' ', true],
  ['false', true],
  ['<p><br></p>', true],
  ['<p>&nbsp;</p>', true],
  ['<p>0</p>', false],
  ['<p><img src="/web/image/7"></p>', false],
])('an HTML field of %s is empty: %s', (html, empty) => {
  // Zero is text like any other here, and a picture counts as content although no text is left
  // beside it.
  expect(isEmptyHtml(html)).toBe(empty);
});
