/** A value as it travels in JSON. The server's empty field is `false`. */
export type Value = string | number | boolean | null | undefined | Value[] | Values;
export interface Values {
  [name: string]: Value;
}

export const isValues = (value: unknown): value is Values =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The object itself, or an empty one for anything else. */
export const valuesOf = (value: unknown): Values => (isValues(value) ? value : {});

export const isEmpty = (value: Value): boolean =>
  value === false || value === null || value === undefined || value === '';

/** The id meant by 5, "5" or the pair [5, "Acme"]. */
export function toId(value: Value): number | undefined {
  const bare = Array.isArray(value) ? value[0] : value;
  const id = typeof bare === 'string' && bare.trim() ? Number(bare) : bare;
  return typeof id === 'number' && Number.isInteger(id) ? id : undefined;
}

/** The ids meant by a bare id or by a list of ids, id texts or pairs. */
export function toIds(value: Value): number[] {
  const list = Array.isArray(value) ? value : [value];
  return [...new Set(list.map(toId).filter((id) => id !== undefined))];
}

export const toNumber = (value: Value): number => Number(value || 0) || 0;

/** Sums of money carry no trace of binary fractions. */
export const rounded = (value: number): number => Math.round(value * 1e6) / 1e6;

/** A login as it is compared: letter case and accents don't count. */
export const folded = (text: string): string => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

const collator = new Intl.Collator('es', { numeric: true });

/** Orders numbers and texts; what is empty comes last. */
export function compare(a: Value, b: Value): number {
  if (a === b) return 0;
  if (isEmpty(a) || isEmpty(b)) return Number(isEmpty(a)) - Number(isEmpty(b));
  return typeof a === 'number' && typeof b === 'number' ? a - b : collator.compare(String(a), String(b));
}
