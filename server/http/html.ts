/** A text as it stands in HTML. */
export const escaped = (text: string): string => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** What somebody typed, as HTML with the same lines. */
export const typed = (text: string): string => `<p>${escaped(text).replace(/\r?\n/g, '<br>')}</p>`;

const SIGNS: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' };

/** What HTML says, on one line. */
export const textOf = (html: string): string =>
  html
    .replace(/<script.*?<\/script>|<(?:br|\/p|\/li|\/div|\/h\d)\b[^>]*>/gs, ' ')
    .replace(/<[^>]*>/g, '')
    .replace(/&(?:#(\d{1,6})|(\w+));/g, (sign, code?: string, name?: string) =>
      code ? String.fromCodePoint(Number(code)) : (SIGNS[name!] ?? sign),
    )
    .replace(/\s+/g, ' ')
    .trim();
