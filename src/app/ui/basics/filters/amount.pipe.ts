import { Pipe, type PipeTransform } from '@angular/core';
import { EMPTY } from './no-false.pipe';

const dollars = new Intl.NumberFormat('en-US', { style: 'currency', currency: 'USD' });
const figures = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** What a sum leaves over would read "-0.00". */
const settled = (value: number): number => (Math.abs(value) < 0.005 ? 0 : value);

/** A figure that is no money, written like an amount: "1,234.50". */
export const twoDecimals = (value: number): string => figures.format(settled(value));

/** Money in US dollars, written alike in every language: "$1,234.50". Nothing owed is "$0.00", not an empty value. */
export function amount(value: number | false | null | undefined): string {
  if (typeof value !== 'number' || Number.isNaN(value)) return EMPTY;
  return dollars.format(settled(value));
}

/** `amount` in templates. */
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  readonly transform = amount;
}
