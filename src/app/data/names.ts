import type { FieldList } from '@core/server/types';

type Line<Text extends string> = Text extends `${infer First}\n${infer Rest}` ? Line<First> | Line<Rest> : Text;
type Word<Text extends string, Before extends string = never> = Text extends `${infer First} ${infer Rest}`
  ? Word<Rest, Before | Line<First>>
  : Before | Line<Text>;

declare const holds: unique symbol;

/** Fields to ask for. A table takes none that leaves out a field of its records' type. */
export type FieldSet<Name extends string> = FieldList & { readonly [holds]?: (name: Name) => void };

type Always<T> = {
  [Name in keyof T & string as string extends Name ? never : undefined extends T[Name] ? never : Name]: true;
};

/** At least the fields that a record of this type always has. */
export type FieldsOf<T> = FieldSet<Exclude<keyof Always<T>, 'id'>>;

/** The names in a text, in order: how field sets are written. */
export const names = <const Text extends string>(text: Text): FieldSet<Word<Text>> & string[] =>
  text.trim().split(/\s+/);

/** A field set less the names in a text. */
export function without(fields: readonly string[], text: string): string[] {
  const leftOut: readonly string[] = names(text);
  return fields.filter((field) => !leftOut.includes(field));
}
