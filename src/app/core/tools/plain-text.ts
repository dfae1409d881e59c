const MARKS: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
  '\n': '<br>',
};

/** HTML that shows a typed text just as it was typed, for fields that hold HTML. */
export const htmlOfText = (text: string): string =>
  text.replace(/\r\n?/g, '\n').replace(/[&<>"'\n]/g, (mark) => MARKS[mark]!);

const BLOCKS = 'p, div, li, tr, blockquote, pre, h1, h2, h3, h4, h5, h6';
/** Stands for the edge of a block while its text is taken out: several edges side by side make one line break. */
const EDGE = '\v';

/** Nothing in a template runs or is fetched. */
function contentOf(html: string): DocumentFragment {
  const template = document.createElement('template');
  template.innerHTML = html;
  return template.content;
}

/** What HTML says, as plain text with its line breaks. */
export function textOfHtml(html: string | false | undefined): string {
  const content = contentOf(
    (html || '').replace(/(<\/(?:p|div|li)>|<br\s*\/?>)\s*[\r\n]\s*/gi, '$1').replace(/[\r\n]+/g, ' '),
  );
  content.querySelectorAll('script, style').forEach((code) => code.remove());
  content.querySelectorAll('td:not(:last-child), th:not(:last-child)').forEach((cell) => cell.after(' '));
  content.querySelectorAll('br').forEach((line) => line.replaceWith('\n'));
  content.querySelectorAll(BLOCKS).forEach((block) => [block.before(EDGE), block.after(EDGE)]);
  return content.textContent
    .replace(/^(?:[ \t]*\v)+/, '')
    .replace(/\n?\v(?:[ \t]*\v)*/g, '\n')
    .replace(/\n+$/, '');
}

/** Whether HTML holds more than lines of text, so that it would lose something if it were edited as such. */
export function isFormatted(html: string): boolean {
  return [...contentOf(html).querySelectorAll('*')].some(
    (element) => !element.matches('p, div, span, br') || [...element.attributes].some(({ value }) => value.trim()),
  );
}

/** To know a text again that the server has wrapped in other spaces and lines. */
export const wordsOf = (text: string) => text.replace(/\s+/g, ' ').trim();
