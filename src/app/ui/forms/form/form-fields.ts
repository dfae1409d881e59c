import type { TextKey } from '@core/i18n/text-key';
import type { Delivery } from '@core/server/delivery';
import type { Domain, IdNamePair } from '@core/server/types';
import type { IconName } from '@ui/basics/icon/icons';
import type { Kind, KindName } from './field-kinds';
import type { SavedIds, SentLines } from './sent-lines';

export type FormValues = Record<string, unknown>;

/** A record as its form holds it: several linked records are pairs, and times are local. */
export type Held<T> = { [K in keyof T]?: T[K] extends readonly number[] ? IdNamePair[] : T[K] };

/** Why a field asks. */
export interface Question {
  /** The field whose change is answered: its own, or one that `repeats` it. */
  from: string;
  /** The user gave this value by hand, and nothing has replaced it since. */
  isTyped(name: string): boolean;
  /** The value that the record had before it was changed. */
  read(name: string): unknown;
}

/** Always, never, or by the form's values. */
export type Rule<T> = boolean | ((values: Held<T>) => unknown);

/** For whom choices are read. */
export interface Asker<T> {
  uid: number;
  /** Known to fields with `needsUser`. */
  company: number;
  values: Held<T>;
}

/** Keyword arguments of a name search for every match, however many there are. */
export const everyName = (args: Domain = []) => ({ name: '', args, operator: 'ilike', limit: 0 });

/** What the form of a record tells the editors of its nested records. */
export interface NestingForm {
  isChosen(name: string): boolean;
  readonly delivery: Pick<Delivery, 'isInDoubt'>;
}

/** What somebody else has saved in a line, where its value is changed here, too. */
export interface LineRival {
  line: string;
  field: Field<FormValues>;
  value: unknown;
}

/** A part of a form that keeps the records of one relation field itself, as the line editor does. */
export interface NestedEditor {
  belongTo?(record: NestingForm): void;
  /** Begins anew from the field's value in the record or the defaults. */
  fill(read: unknown): void;
  isChanged(): boolean;
  /** Takes what the server makes of the records since another field, `from`, was changed. */
  follow?(answer: unknown, from: string): void;
  /** Since it last followed such a change, others have added or deleted records. */
  isBehind?(read: unknown): boolean;
  /** Takes the unsaved changes of the same editor in an earlier form. */
  takeOver(earlier: this): void;
  /** One for another form of the same fields. */
  another(): NestedEditor;
  /** One of the records is being edited. */
  isOpen?(): boolean;
  /** Takes along what is still being edited; false holds the save back. */
  finish(): Promise<boolean>;
  /** The field's value in the save; undefined leaves it out. */
  commands(): unknown;
  /** Reads what others have made of the values that are changed in saved records. */
  rivals?(): Promise<LineRival[]>;
  /**
   * Others have changed which records the field holds. Lets go of those that they have deleted, and gives their names.
   */
  renew?(read: unknown): string[];
  /** What a save sends now, to be known again where its answer is lost. */
  sent(): SentLines;
  /** Looks for it among the records that the field holds now. Gives the saved ids of the new ones, or nothing. */
  find(read: unknown, sent: SentLines): Promise<SavedIds | undefined>;
  /** The server holds what was sent: only what was changed since is still due. */
  goOn(read: unknown, sent: SentLines, ids: SavedIds): void;
}

/** Where the choices of a field of kind `one` or `several` come from. */
export interface ChoiceSource<T> {
  /** Its names are offered. It also names a held record that the choices lack, and which stays. */
  model?: string;
  /** Keyword arguments of that name search; `everyName()` when missing. */
  search?: (asker: Asker<T>) => object;
  /** In place of the name search. */
  choices?: (asker: Asker<T>) => readonly IdNamePair[] | Promise<readonly IdNamePair[]>;
  /** Waits for the user's company, and is silent. */
  needsUser?: boolean;
  /** The choices depend on these fields: with each change there they are read again, and what was chosen goes. */
  follows?: readonly (keyof T & string)[];
  /** It stays: the record may hold what the new choices lack. */
  keeps?: boolean;
  /** A failure isn't told; a tap on the field asks again. */
  silent?: boolean;
  clearable?: boolean;
  /** What an empty field takes when its choices come, unless the user has touched it or what it follows. */
  preselect?: (choices: readonly IdNamePair[]) => IdNamePair | readonly IdNamePair[] | undefined;
}

/** One field of a form. It may replace any step of its kind, such as `toServer`. Texts are translation keys. */
export interface Field<T, K extends KindName = KindName> extends ChoiceSource<T>, Partial<Kind> {
  kind: K;
  /** Without one, `<edit-fields>` doesn't draw the field. */
  label?: TextKey;
  /** Begins a section of the form, above the field. */
  heading?: TextKey;
  /** Shares its row with its neighbour. */
  half?: boolean;

  /** Holds a save back while it is shown and empty. */
  required?: Rule<T>;
  /** Gets the same hint, but holds nothing back. */
  recommended?: Rule<T>;
  /** Where the values decide, the record has a `state`: a save looks first whether that is still the same. */
  locked?: Rule<T>;
  shown?: Rule<T>;
  /** A hint that stands under the field. */
  note?: TextKey | ((values: Held<T>) => TextKey | false | undefined);
  /** Name of a colour of the theme for that note. */
  noteColor?: string;
  noteIcon?: IconName;
  /** The values that follow at once from the user's change of this field, in the server's forms. */
  changed?: (values: Held<T>) => object | undefined;
  /**
   * Those that somebody else has to tell, such as the server's `onchange`. Only the newest answer counts, and a save
   * waits for it. A failure stands under the field with a retry, and holds the save back.
   */
  asks?: (values: Held<T>, question: Question) => Promise<object | undefined>;
  /** Its change repeats the question of this field, at a pause in typing. */
  repeats?: keyof T & string;

  /** `selection`, `radio`: the values, each with its label. */
  options?: readonly (readonly [value: string | number | boolean, label: TextKey])[];
  /** `day`, `time`, `dayOfTime`: "DD/MM/YYYY" when missing. */
  format?: string;
  /** The same kinds: the field whose date is offered while this one is empty; today when missing. */
  start?: keyof T & string;
  /** `text`, `email`, `tel`, `url`: stands in the field while it is empty. */
  placeholder?: TextKey;
  /** `text`: what the phone may fill in. `email`, `tel` and `url` tell it by themselves. */
  autocomplete?: AutoFill;
  /** `area`, `html`: the lines that it has while it is empty; one when missing. */
  rows?: number;
  /** `picture`: shown as a circle. */
  round?: boolean;
  /** `picture`: shown while there is none; a person for a round one when missing. */
  stock?: string;
  /** `lines`. */
  editor?: NestedEditor;
}

/** What a record holds where a field of the kind can stand, beside false for nothing. */
type HeldBy = Record<'text' | 'email' | 'tel' | 'url' | 'area' | 'html' | 'picture', string> &
  Record<'day' | 'time' | 'dayOfTime', string> &
  Record<'number' | 'money', number> &
  Record<'one', IdNamePair> &
  Record<'several' | 'lines', readonly (number | object)[]> &
  Record<'switch' | 'checkbox', boolean> &
  Record<'selection' | 'radio', string | number | boolean> &
  Record<'own', unknown>;

type KindOf<Value> = unknown extends Value
  ? KindName
  : { [K in KindName]: Exclude<Value, false | undefined> extends HeldBy[K] ? K : never }[KindName];

/** The fields of a form, by the server's names, in the order in which they are drawn. */
export type FormFields<T> = { readonly [Name in keyof T & string]?: Field<T, KindOf<T[Name]>> };
