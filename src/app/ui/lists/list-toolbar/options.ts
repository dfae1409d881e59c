import type { Domain, FieldList } from '@core/server/types';

/** What a toolbar offers: `value` tells the options of one list apart, `name` is a key or a translated text. */
export interface ListOption {
  value: number;
  name: string;
}

/** One way to sort a list. */
export interface OrderbyOption extends ListOption {
  /** The sort text of the list's reads: "date DESC"; empty for the server's own order. */
  orderby: string;
}

/** One fixed filter of a list; the first of each list has no terms. */
export interface FilterbyOption extends ListOption {
  /** A function where they cost more than a list should wait for, such as dates. */
  domain: Domain | (() => Domain);
}

export const termsOf = ({ domain }: FilterbyOption): Domain => (typeof domain === 'function' ? domain() : domain);

/** One way to group a list; the first of each list, with the value 1 and "-" for a parameter, groups nothing. */
export interface GroupbyOption extends ListOption {
  /** The term of the grouped read: "partner_id", "date:month". */
  parameter: string;
  /** What the grouped read returns; the first field also names the count. */
  fields: FieldList | '-';
  /** Conditions of the grouped list. */
  domain?: Domain | '';
}

/** Screens build their option lists anew with each load, so that the same option may be another record. */
export function isSameOption(a: ListOption | undefined, b: ListOption | undefined): boolean {
  return a === b || (!!a?.value && a.value === b?.value);
}
