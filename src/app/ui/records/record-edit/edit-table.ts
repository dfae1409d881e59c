import type { FieldList } from '@core/server/types';

/** The user for whom lookups are made. */
export interface LookupUser {
  uid: number;
  /** Known once the user's record has been read; only lookups that need it wait. */
  company: number;
}

/** The names from which a field's value is chosen. */
export interface Lookup {
  model: string;
  /** The field holds several records. */
  multiple?: boolean;
  /** Keyword arguments of the name search: `everyName()` when missing. */
  kwargs?: (user: LookupUser) => Record<string, unknown>;
  /** Waits for the user's record. Such a list may fail unseen: the form works without it. */
  needsUser?: boolean;
}

/** Every matching name, however many there are. */
export const everyName = (args: unknown[] = []) => ({ name: '', args, operator: 'ilike', limit: 0 });

/** A calendar day, or a time that is kept to the minute or to the second. */
export type DateKind = 'day' | 'minute' | 'second';

/** Everything in which the form of one kind of record differs from another. */
export interface EditTable {
  model: string;
  fields: FieldList;
  /** The values with which a new record starts. */
  defaults: () => Promise<Record<string, unknown>>;
  /** Must hold a value before a save. */
  required: readonly string[];
  /** Get the same hint, but don't hold a save back. */
  recommended?: readonly string[];
  /** Texts that the server may give as false. */
  texts?: readonly string[];
  dates?: Readonly<Record<string, DateKind>>;
  lookups: Readonly<Record<string, Lookup>>;
}
