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

/** What HTML says, as plain text with its line breaks. */
export function textOfHtml(html: string | false | undefined): string {
  // Nothing in a template runs or is fetched.
  const template = document.createElement('template');
  template.innerHTML = (html || '')
    .replace(/(<\/(?:p|div|li)>|<br\s*\/?>)\s*[\r\n]\s*/gi, '$1')
    .replace(/[\r\n]+/g, ' ');
  const { content } = template;
  content.querySelectorAll('script, style').forEach((code) => code.remove());
  content.querySelectorAll('td:not(:last-child), th:not(:last-child)').forEach((cell) => cell.after(' '));
  content.querySelectorAll(`br, ${BLOCKS}`).forEach((line) => line.after('\n'));
  return content.textContent.replace(/\n+$/, '');
}
