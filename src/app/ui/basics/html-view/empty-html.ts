const SHOWS_SOMETHING = /<(img|iframe|hr)\b/i;
const MARKUP = /<[^<>]*>|&nbsp;|\s/g;

/** Whether an HTML field shows nothing: the server's editor leaves "<p><br></p>" where a text was deleted. */
export function isEmptyHtml(html: unknown): boolean {
  if (typeof html !== 'string' || html === 'false') return true;
  return !SHOWS_SOMETHING.test(html) && html.replace(MARKUP, '') === '';
}
