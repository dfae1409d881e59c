import type { TextKey } from '@core/i18n/text-key';
import type { IdNamePair } from '@core/server/types';
import { DateTool } from '@core/tools/date-tool';
import { dayjs } from '@core/tools/dates';
import { isPair, linkedIds } from '@data/erp/relation-commands';
import { figure } from '@ui/basics/filters/amount.pipe';
import { isEmptyHtml } from '@ui/basics/html-view/empty-html';

/** How one kind of value gets into a form and back. Pairs keep their names here; they lose them on the way out. */
export interface Kind {
  toForm(read: unknown): unknown;
  /** For a value that was changed. Undefined leaves the field out. */
  toServer(held: unknown, read: unknown): unknown;
  /** What travels of a value that wasn't, where all of them do. */
  untouched(held: unknown, read: unknown): unknown;
  isFilled(held: unknown): boolean;
  /** The key of the hint for a value that can't be saved; `values` are the form's. */
  fault?(held: unknown, read: unknown, values?: object): TextKey | undefined;
}

const LOCAL_TIME = 'YYYY-MM-DD HH:mm:ss';

/**
 * What a person typed as a number; false for nothing, and the text itself where it is none. A comma is the decimal mark,
 * but where it may group thousands, as in "1,250", nobody can tell.
 */
export function typedNumber(typed: string): number | string | false {
  const text = typed.trim().replace(/^(?!-?[1-9]\d{0,2},\d{3}$)(-?\d*),(\d*)$/, '$1.$2');
  if (!text) return false;
  // Of a longer one the last digits would change.
  return /^-?(\d{1,15}(\.\d*)?|\.\d+)$/.test(text) ? Number(text) : typed;
}

const GROUPED = /^-?[1-9]\d{0,2}([.,])\d{3}(\1\d{3})*((?!\1)[.,]\d*)?$/;
/** More than a server keeps. */
const MOST_DECIMALS = 6;

/**
 * The same for an amount of money, in which one of the two marks may group the digits by three. A single mark between
 * one to three digits and exactly three does so: "1.250" is one thousand two hundred and fifty. Where an amount was
 * edited, the marks that `writtenAmount` gave it and that are left `standing` keep their meaning.
 */
export function typedAmount(typed: string, standing = ''): number | string | false {
  const isGrouped = standing.includes(',');
  const ungrouped = typed.replace(/,(?=\d{3})/g, '');
  // "1,250" without its last digit may mean 125 or 1.25.
  if (isGrouped && ungrouped === typed) return typed;
  const text = (isGrouped ? ungrouped : typed).trim();
  const grouping = standing.includes('.') ? undefined : GROUPED.exec(text)?.[1];
  const plain = (grouping ? text.replaceAll(grouping, '') : text).replace(/^(-?\d*),(\d*)$/, '$1.$2');
  const value = typedNumber(plain);
  return typeof value === 'string' ? typed : value;
}

/** An amount as everywhere, but never rounded. After "2.125" comes a zero, so that it can't mean two thousand. */
const writtenAmount = (value: number): string => figure(value, MOST_DECIMALS).replace(/^-?[1-9]\d{0,2}\.\d{3}$/, '$&0');

/** How a number field reads what is typed, and writes what it holds. */
export const numberTexts = {
  number: { read: typedNumber, write: String },
  money: {
    read: typedAmount,
    write: (value: unknown) => (typeof value === 'number' ? writtenAmount(value) : String(value)),
  },
} as const;

const isDate = (value: unknown): value is string => typeof value === 'string' && DateTool.isValid(value);

const plain: Kind = {
  toForm: (read) => read,
  toServer: (held) => held,
  untouched: (_held, read) => read,
  isFilled: (held) => (Array.isArray(held) ? held.length > 0 : !!held),
};

const text: Kind = { ...plain, toForm: (read) => (!read || read === 'false' ? '' : String(read)) };

/** Held as HTML, also where it is edited as plain lines. */
const html: Kind = { ...plain, isFilled: (held) => !isEmptyHtml(held) };

/** One that the user emptied is 0; one that nobody gave is left out. */
const number: Kind = {
  ...plain,
  toForm: (read) => (typeof read === 'string' ? typedNumber(read) : read),
  toServer: (held) => (held === false ? 0 : held),
  fault: (held) => (typeof held === 'string' ? 'FORM_ERROR_NO_NUMBER' : undefined),
};

const day: Kind = { ...plain, toForm: (read) => isDate(read) && read.slice(0, 10), untouched: (held) => held };

const time: Kind = {
  ...plain,
  toForm: (read) => isDate(read) && dayjs.utc(read).local().format(LOCAL_TIME),
  toServer: (held) => isDate(held) && dayjs(held).utc().format('YYYY-MM-DD HH:mm:00'),
  untouched: (_held, read) => read ?? false,
};

/** Shows the day that was picked, or else the local day of the stored time. */
const dayOfTime: Kind = {
  ...plain,
  toForm: (read) => DateTool.pickedDay(read) ?? day.toForm(time.toForm(read)),
  untouched: () => undefined,
};

/** A bare id has no name until the choices give it one. */
const one: Kind = {
  ...plain,
  toForm: (read) => (typeof read === 'number' ? read > 0 && [read, ''] : read),
  untouched: (held) => held,
};

const several: Kind = {
  ...one,
  toForm: (read): IdNamePair[] => {
    const names = new Map(Array.isArray(read) ? read.filter(isPair) : []);
    return linkedIds(read).map((id) => [id, names.get(id) ?? '']);
  },
};

/** A chosen picture is held as a data URL; null takes the choice back. */
const picture: Kind = {
  ...plain,
  toServer: (held) => (typeof held === 'string' ? held.slice(held.indexOf(',') + 1) : undefined),
  untouched: () => undefined,
};

export const kinds = {
  text,
  email: text,
  tel: text,
  url: text,
  /** A text that grows. */
  area: text,
  html,
  number,
  /** A number that is an amount of money. */
  money: number,
  day,
  time,
  /** A day that is picked for a date-time field. */
  dayOfTime,
  one,
  several,
  /** One of the field's `options`, in a sheet or as rows. */
  selection: plain,
  radio: plain,
  switch: plain,
  checkbox: plain,
  picture,
  /** Drawn by a control of the screen's own. */
  own: plain,
  /** Kept by the field's `editor`. */
  lines: plain,
} satisfies Record<string, Kind>;

export type KindName = keyof typeof kinds;
