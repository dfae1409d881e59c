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
