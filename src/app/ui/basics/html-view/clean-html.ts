import { hasSteps, isPicture, sandboxOf } from '@core/links/frames';
import DOMPurify from 'dompurify';

export interface Cleaning {
  /** Where the addresses lead that name no host. */
  server: string;
  /** Keeps video frames, and names those that have no title so. */
  videoTitle?: string;
}

const TEXT =
  'a abbr b bdi bdo big blockquote br caption center cite code dd del details dfn div dl dt em figcaption figure font ' +
  'h1 h2 h3 h4 h5 h6 hr i img ins kbd li mark ol p pre q s samp small span strike strong sub summary sup table tbody ' +
  'td tfoot th thead time tr tt u ul var wbr';
const ATTRIBUTES = 'align alt bgcolor color colspan dir height href lang open rowspan src start style title width';
const STYLES = [
  'background-color',
  'color',
  'font-family',
  'font-style',
  'font-weight',
  'text-align',
  'text-decoration',
];
/** Lengths stay up to so many pixels: more would push the text out of sight. */
const LENGTHS = { 'font-size': 48, 'margin-inline-start': 192, 'margin-left': 192 };

/** What may be shown of HTML from the server: text, pictures, colours, links. Nothing in it runs, and nothing navigates. */
export function cleanHtml(html: string, { server, videoTitle }: Cleaning): DocumentFragment {
  const clean = DOMPurify.sanitize(html, {
    ALLOWED_TAGS: (videoTitle ? `${TEXT} iframe` : TEXT).split(' '),
    ALLOWED_ATTR: ATTRIBUTES.split(' '),
    ALLOW_ARIA_ATTR: false,
    ALLOW_DATA_ATTR: false,
    RETURN_DOM_FRAGMENT: true,
  });
  const fragment = clean ?? new DocumentFragment();
  const each = (selector: string, change: (element: HTMLElement) => void) =>
    fragment.querySelectorAll<HTMLElement>(selector).forEach(change);
  each('[style]', limitStyle);
  each('img', (picture) => setPicture(picture, server));
  each('[href]', (link) => setLink(link, server));
  if (videoTitle) each('iframe', (frame) => setVideo(frame, server, videoTitle));
  return fragment;
}

/** Colour, emphasis, size and indent stay; what could cover or push its surroundings goes. */
function limitStyle(element: HTMLElement): void {
  const valueOf = (name: string) => element.style.getPropertyValue(name);
  const isWithin = (length: string, most: number) => /^[\d.]+px$/.test(length) && parseFloat(length) <= most;
  const lengths = Object.entries(LENGTHS).filter(([name, most]) => isWithin(valueOf(name), most));
  const kept = [...STYLES.filter(valueOf), ...lengths.map(([name]) => name)];
  element.setAttribute('style', kept.map((name) => `${name}: ${valueOf(name)}`).join('; '));
}

function setPicture(picture: HTMLElement, server: string): void {
  const address = addressOf(picture, 'src', server);
  if (!address || !isPicture(address)) return picture.remove();
  picture.setAttribute('src', address.href);
  picture.setAttribute('loading', 'lazy');
}

/** Without its address a link can't leave the app; the view decides what a tap does. */
function setLink(link: HTMLElement, server: string): void {
  const address = addressOf(link, 'href', server);
  link.removeAttribute('href');
  if (!address || !/^(https?|mailto|tel):$/.test(address.protocol)) return;
  link.dataset['link'] = address.href;
  link.setAttribute('role', 'link');
  link.tabIndex = 0;
}

function setVideo(frame: HTMLElement, server: string, title: string): void {
  const address = addressOf(frame, 'src', server);
  const isOwn = address?.origin === new URL(server).origin;
  if (!address || hasSteps(address.href) || (address.protocol !== 'https:' && !isOwn)) return frame.remove();
  frame.title = frame.title.trim() || title;
  frame.setAttribute('src', address.href);
  frame.setAttribute('sandbox', sandboxOf(address.href));
  frame.setAttribute('allow', 'fullscreen; encrypted-media; picture-in-picture');
  frame.setAttribute('referrerpolicy', 'strict-origin-when-cross-origin');
  frame.setAttribute('loading', 'lazy');
}

/** Where an attribute leads, read as on the server. */
export function addressOf(element: HTMLElement, attribute: string, server: string): URL | undefined {
  const written = (element.getAttribute(attribute) ?? '').trim();
  if (!written || written.startsWith('#')) return undefined;
  try {
    return new URL(written.replace(/^\/\//, 'https://'), server);
  } catch {
    return undefined;
  }
}
