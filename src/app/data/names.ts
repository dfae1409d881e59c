/** The names in a text, in order: how field sets are written. */
export const names = (text: string): string[] => text.trim().split(/\s+/);
