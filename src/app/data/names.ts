/** The names in a text, in order: how field sets are written. */
export const names = (text: string): string[] => text.trim().split(/\s+/);

/** A field set less the names in a text. */
export function without(fields: readonly string[], text: string): string[] {
  const leftOut = names(text);
  return fields.filter((field) => !leftOut.includes(field));
}
