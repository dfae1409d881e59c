import { Pipe, type PipeTransform } from '@angular/core';
import { EMPTY } from './no-false.pipe';

/** What a sum leaves over would read "-0.00". */
const settled = (value: number): number => (Math.abs(value) < 0.005 ? 0 : value);

/** Moves the decimal point as it is written, where a multiplication would leave crumbs. */
function shifted(value: number, places: number): number {
  const [digits, exponent] = String(value).split('e');
  return Number(`${digits}e${Number(exponent ?? 0) + places}`);
}

/**
 * A number with two decimals, or up to `most`, and its thousands grouped: "1,234.50". A browser takes as long for its
 * first `Intl` formatter as for a whole screen.
 */
export function figure(value: number, most = 2): string {
  const rounded = shifted(Math.round(shifted(Math.abs(value), most)), -most);
  const [whole, decimals = ''] = String(rounded).split('.');
  return `${value < 0 ? '-' : ''}${whole!.replace(/\B(?=(\d{3})+$)/g, ',')}.${decimals.padEnd(2, '0')}`;
}

/** A figure that is no money, written like an amount: "1,234.50". */
export const twoDecimals = (value: number): string => figure(settled(value));

/** Money in US dollars, written alike in every language: "$1,234.50". Nothing owed is "$0.00", not an empty value. */
export function amount(value: number | false | null | undefined): string {
  if (typeof value !== 'number' || Number.isNaN(value)) return EMPTY;
  return twoDecimals(value).replace(/^-?/, '$&$$');
}

/** `amount` in templates. */
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  readonly transform = amount;
}
