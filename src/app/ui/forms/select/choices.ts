import type { Signal } from '@angular/core';

/** What the user can choose from, and how. Texts are already translated. */
export interface SelectOptions<T> {
  title: string;
  /**
   * Pairs of value and text, or records with `id` and `name`. A signal is followed while the sheet is open;
   * undefined means that the list is still on its way.
   */
  items: readonly T[] | Signal<readonly T[] | undefined>;
  /** The present choice: one item, a list of them with `multiple`. What the items lack is kept. */
  chosen?: unknown;
  multiple?: boolean;
  /** "COMUN_BTN_OK" when missing. */
  confirmLabel?: string;
  /** Adds a button that leaves without a change. */
  cancelLabel?: string;
  /** Adds a button that empties the choice. */
  clearable?: boolean;
  /** Confirming without a choice gives false; else it is like leaving. */
  allowsNone?: boolean;
  /** True when missing. */
  searchable?: boolean;
  /** Stands in the empty search box; "COMUN_SEARCH" when missing. */
  searchPlaceholder?: string;
  /** Stands where no row does; "COMUN_LABEL_NODATALIST" when missing. */
  nothingText?: string;
  /** Milliseconds that the search waits after the last key; 0 when missing. */
  searchDelay?: number;
}

/** A text as the search compares it: without capitals and accents. */
export function plain(text: string): string {
  return text
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .toLowerCase();
}

/** Tells items apart: pairs, records and bare values. The server gives an id as a number here and as a text there. */
export const itemKey = (item: unknown): string => String(part(item, 0, 'id') ?? item);

/** Empty for a bare value. */
export const itemText = (item: unknown): string => String(part(item, 1, 'name') || '');

function part(item: unknown, index: 0 | 1, key: string): unknown {
  if (typeof item !== 'object' || item === null) return undefined;
  return Array.isArray(item) ? item[index] : (item as Record<string, unknown>)[key];
}

/** The present choice as a list: one item, several, or none (false, as the server says it). */
export function chosenList(chosen: unknown, multiple: boolean): unknown[] {
  if (multiple) return Array.isArray(chosen) ? chosen : [];
  return chosen ? [chosen] : [];
}
