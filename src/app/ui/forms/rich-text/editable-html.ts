import { hasSteps, isPicture, sandboxOf } from '@core/links/frames';
import { addressOf } from '@ui/basics/html-view/clean-html';
import DOMPurify from 'dompurify';
import { CONFIG_INICIAL_SERVER_URL } from '../../../../config';

/** The page of a video, and where its site plays it for others. */
const VIDEO_PAGES: readonly (readonly [RegExp, string])[] = [
  [
    /^https?:\/\/(?:(?:www\.|m\.)?youtube\.com\/(?:watch\?(?:.*&)?v=|shorts\/|live\/)|youtu\.be\/)([\w-]+).*/,
    'https://www.youtube.com/embed/$1',
  ],
  [/^https?:\/\/(?:www\.)?vimeo\.com\/(\d+).*/, 'https://player.vimeo.com/video/$1'],
  [/^https?:\/\/(?:(?:www\.)?dailymotion\.com\/video|dai\.ly)\/(\w+).*/, 'https://www.dailymotion.com/embed/video/$1'],
];

/** Attributes by which a text has something fetched. */
const SOURCES = ['src', 'srcset', 'poster', 'background', 'style'];
const HELD = 'data-held-';
/** A style as the browser writes it; only what its variables hold stands there as it was written. */
const FETCHING = /url\(|image-set\(|\\/i;

/**
 * HTML as the editor may hold it. All of it is saved again, so links, classes and styles stay; only what could run,
 * send a form or dress the page goes, and what would have anything but a picture or a frame fetched is held back.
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
  fragment.querySelectorAll('font').forEach(keepStyle);
  fragment.querySelectorAll<HTMLElement>('*').forEach(holdSources);
  return document.importNode(fragment, true);
}

/** The same text for the server: what it may do here is no part of it. */
export function withoutFences(html: string): string {
  if (!html.includes('<iframe') && !html.includes(HELD)) return html;
  const text = Object.assign(document.createElement('template'), { innerHTML: html });
  const { content } = text;
  content.querySelectorAll('iframe').forEach((frame) => frame.removeAttribute('sandbox'));
  for (const name of SOURCES)
    content.querySelectorAll(`[${HELD}${name}]`).forEach((element) => giveBack(element, name));
  return text.innerHTML;
}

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

function holdSources(element: HTMLElement): void {
  for (const name of SOURCES) {
    const source = element.getAttribute(name);
    if (!source || (name === 'style' && !FETCHING.test(element.style.cssText))) continue;
    if (name === 'src' && element instanceof HTMLIFrameElement && !hasSteps(element.src)) continue;
    const picture = name === 'src' && element instanceof HTMLImageElement && pictureAt(element);
    if (picture && picture === (element as HTMLImageElement).src) continue;
    element.setAttribute(HELD + name, source);
    if (picture) element.setAttribute(name, picture);
    else element.removeAttribute(name);
  }
}

/** On a phone, the server's own pictures lie on another site than the page. */
function pictureAt(picture: HTMLImageElement): string | undefined {
  const address = addressOf(picture, 'src', CONFIG_INICIAL_SERVER_URL);
  return address && isPicture(address) ? address.href : undefined;
}

/** The element may have got another style since. */
function giveBack(element: Element, name: string): void {
  const held = element.getAttribute(HELD + name)!;
  const style = name === 'style' && element.getAttribute(name);
  element.removeAttribute(HELD + name);
  element.setAttribute(name, style ? `${held}; ${style}` : held);
}

/** Of a `<font>` the editor understands only colours that are given as numbers, and drops the style. */
function keepStyle(font: HTMLFontElement): void {
  const span = font.ownerDocument.createElement('span');
  span.style.color = font.color;
  if (span.style.color) font.removeAttribute('color');
  span.style.cssText += font.style.cssText;
  if (!span.style.cssText) return;
  if (span.style.color) span.className = 'color';
  font.removeAttribute('style');
  span.append(...font.childNodes);
  font.append(span);
}
