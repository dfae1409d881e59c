/*
 * Turns a list's records into one figure per field, then a figure into the text that is shown.
 */
import { amount, twoDecimals } from '@ui/basics/filters/amount.pipe';
import type { ListSum } from './list-table';

/** Each sum's figure over these records, by field. */
export function addUp(sums: readonly ListSum[], records: readonly Record<string, unknown>[]): Record<string, number> {
  const figure = ({ field, as }: ListSum) => {
    const all = records.map((record) => Number(record[field]) || 0);
    // Zeros and missing values stay out of a mean: 0, 4 and 8 give 6.
    const counted = as === 'mean' ? all.filter((value) => value > 0) : all;
    const total = counted.reduce((sum, value) => sum + value, 0);
    // With nothing counted, 0 / 1 gives 0 instead of NaN.
    return as === 'mean' ? total / (counted.length || 1) : total;
  };
  return Object.fromEntries(sums.map((sum) => [sum.field, figure(sum)]));
}

export function sumText({ as }: ListSum, figure: number | undefined): string {
  return as && figure !== undefined ? twoDecimals(figure) : amount(figure);
}
