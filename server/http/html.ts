/** A text as it stands in HTML. */
export const escaped = (text: string): string => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** What somebody typed, as HTML with the same lines. */
export const typed = (text: string): string => `<p>${escaped(text).replace(/\r?\n/g, '<br>')}</p>`;
