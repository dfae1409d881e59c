import { sandboxOf } from '@core/links/frames';
import DOMPurify from 'dompurify';

/** The page of a video, and where its site plays it for others. */
const VIDEO_PAGES: readonly (readonly [RegExp, string])[] = [
  [
    /^https?:\/\/(?:(?:www\.|m\.)?youtube\.com\/(?:watch\?(?:.*&)?v=|shorts\/|live\/)|youtu\.be\/)([\w-]+).*/,
    'https://www.youtube.com/embed/$1',
  ],
  [/^https?:\/\/(?:www\.)?vimeo\.com\/(\d+).*/, 'https://player.vimeo.com/video/$1'],
  [/^https?:\/\/(?:(?:www\.)?dailymotion\.com\/video|dai\.ly)\/(\w+).*/, 'https://www.dailymotion.com/embed/video/$1'],
];

/**
 * HTML as the editor may hold it. All of it is saved again, so links, classes and styles stay; only what could run,
 * send a form or dress the page goes.
 */
export function editableHtml(html: string): DocumentFragment {
  const clean = DOMPurify.sanitize(html, {
    USE_PROFILES: { html: true },
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['allowfullscreen', 'frameborder', 'target'],
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog', 'map', 'area'],
    FORBID_ATTR: ['popover'],
    RETURN_DOM_FRAGMENT: true,
  });
  const fragment = clean ?? new DocumentFragment();
  fragment.querySelectorAll('iframe').forEach(fenceIn);
  fragment.querySelectorAll('font[color]').forEach(keepColor);
  return document.importNode(fragment, true);
}

/** The same text for the server: what a frame may do here is no part of it. */
export const withoutFences = (html: string): string => html.replace(/(<iframe\b[^>]*?) sandbox="[^"]*"/g, '$1');

/** The frame for a video's address, as people copy it from the site's page; nothing where no known player shows it. */
export function videoFrame(address: string): HTMLIFrameElement | undefined {
  const frame = document.createElement('iframe');
  frame.src = VIDEO_PAGES.reduce((text, [page, player]) => text.replace(page, player), address);
  fenceIn(frame);
  return frame.getAttribute('sandbox') ? frame : undefined;
}

/** A typed address in full; nothing where it is none that a link may lead to. */
export function linkAddress(typed: string): string | undefined {
  const text = typed.trim();
  const hasScheme = /^[a-z][\w+-]*:(?!\d+(\/|$))/i.test(text);
  const address = hasScheme ? text : (/^[^/]+@/.test(text) ? 'mailto:' : 'https://') + text;
  return /^(https?:\/\/|mailto:|tel:)\S+$/i.test(address) ? address : undefined;
}

function fenceIn(frame: HTMLIFrameElement): void {
  frame.setAttribute('sandbox', sandboxOf(frame.src));
}

/** Of a `<font>` the editor understands only colours that are given as numbers. */
function keepColor(font: Element): void {
  const span = font.ownerDocument.createElement('span');
  span.className = 'color';
  span.style.color = font.getAttribute('color')!;
  if (!span.style.color) return;
  font.removeAttribute('color');
  span.append(...font.childNodes);
  font.append(span);
}
