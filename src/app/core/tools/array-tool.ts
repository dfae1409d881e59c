import type { RelationReplace } from '../server/types';

/** Reads an attribute of anything; what is no record has none. */
const attributeOf = (item: unknown, name: string | number): unknown =>
  (item as Record<string | number, unknown> | null | undefined)?.[name];

/** The server gives ids as numbers, selectors and addresses as texts: 5 and '5' are the same here. */
const sameLoosely = (a: unknown, b: unknown): boolean => a == b;

/**
 * Finds, removes and sorts elements of lists of server values. A list changes only where the operation says so.
 *
 * @public One set for all screens, those to come too.
 */
export class ArrayTool {
  static getItem<T>(list: readonly T[], value: unknown): T | undefined {
    return list.find((item) => item === value);
  }

  static getItemByAtt<T>(list: readonly T[], value: unknown, attribute: string): T | undefined {
    return list.find((item) => attributeOf(item, attribute) === value);
  }

  /** The pair that belongs to an id, which may be a text. */
  static getItemByAttId0<T extends readonly unknown[]>(list: readonly T[], id: unknown): T | undefined {
    return list.find((item) => sameLoosely(item[0], id));
  }

  static getItemByObjectAndAtt<T>(list: readonly T[], value: unknown, key: string, attribute: string): T | undefined {
    return list.find((item) => attributeOf(attributeOf(item, key), attribute) === value);
  }

  /** Without an attribute the elements themselves are compared. */
  static removeItem<T>(list: readonly T[], value: unknown, attribute?: string): T[] {
    return list.filter((item) => !sameLoosely(attribute ? attributeOf(item, attribute) : item, value));
  }

  static removeItemByAttId0<T extends readonly unknown[]>(list: readonly T[], value: unknown): T[] {
    return list.filter((item) => !sameLoosely(item[0], value));
  }

  /** The command that makes a relation hold exactly these ids. */
  static prepareArrayIds4Remplace(ids: unknown): [RelationReplace] {
    return [[6, false, Array.isArray(ids) ? ids : []]];
  }

  static getArrayItemsOnlyFirstPosition(list: readonly unknown[]): unknown[] {
    return list.map((item) => (Array.isArray(item) ? item[0] : item));
  }

  static getArrayItemsOnlyFirstPositionOfPairs(list: readonly unknown[]): unknown[] {
    return list.map((item) => (Array.isArray(item) && item.length === 2 ? item[0] : item));
  }

  /** Keeps the first element of each attribute value. */
  static removeDuplicates<T>(list: readonly T[], attribute: string): T[] {
    const seen = new Set<unknown>();
    return list.filter((item) => {
      const value = attributeOf(item, attribute);
      return !seen.has(value) && seen.add(value);
    });
  }

  /** Sorts the list itself, smallest first. */
  static sortItemByObjectAndAtt<T>(list: T[], attribute: string): T[] {
    return list.sort((a, b) => compare(attributeOf(a, attribute), attributeOf(b, attribute)));
  }

  /** Sorts the list itself, largest first. */
  static sortInverseItemByObjectAndAtt<T>(list: T[], attribute: string): T[] {
    return list.sort((a, b) => compare(attributeOf(b, attribute), attributeOf(a, attribute)));
  }

  /** The attribute's values, without the empty ones. */
  static getListofAtt(list: readonly unknown[], attribute: string): unknown[] {
    return list.map((item) => attributeOf(item, attribute)).filter(Boolean);
  }

  /** Reduces the pairs in the record's "_id" fields to their ids, in the record itself. */
  static changeServerIdToLocalId<T extends object | undefined>(record: T): T {
    for (const [name, value] of Object.entries(record ?? {})) {
      if (name.endsWith('_id') && Array.isArray(value)) (record as Record<string, unknown>)[name] = value[0];
    }
    return record;
  }
}

function compare(a: unknown, b: unknown): number {
  const [left, right] = [a as number, b as number];
  if (left < right) return -1;
  return left > right ? 1 : 0;
}
