import type { TextKey } from '@core/i18n/text-key';
import type { Domain, DomainTerm, FieldList, RecordRow } from '@core/server/types';
import type { FieldsOf } from '@data/names';
import type { IconName } from '@ui/basics/icon/icons';
import type { FilterbyOption } from '@ui/lists/list-toolbar/options';

/** A translation key, or several whose texts are joined as they stand. */
export type Label = TextKey | readonly TextKey[];

/** One way to sort: its number, label and the server's sort text. */
export type OrderRow = readonly [value: number, label: Label, orderby: string];
/** One fixed filter: its number, label and terms. */
export type FilterRow = readonly [value: number, label: Label, domain: FilterbyOption['domain']];
/** One way to group: its number, label and the server's term, such as "partner_id" or "date:week". */
export type GroupRow = readonly [value: number, label: Label, parameter: string];

/** Something for each of a list's three choices. */
export type PerChoice<V> = Partial<Record<'order' | 'filter' | 'grouping', V>>;

/** A figure over all matching records, shown in the foot and on each group. */
export interface ListSum {
  field: string;
  /** A translation key. */
  label: TextKey;
  /** A sum of money when missing; a sum without the sign; or the mean of the values above 0. */
  as?: 'number' | 'mean';
}

type Context = Record<string, unknown>;

/** Everything in which one record list differs from another. Functions are asked anew at each use. */
export interface ListTable<T extends RecordRow> {
  model: string;
  fields: FieldsOf<T>;
  /** Further models whose records its cards count. */
  counts?: readonly string[];
  /** Conditions that always hold. Where the server gives them, nothing loads before, and it is asked once an opening. */
  domain?: () => Domain | Promise<Domain>;
  /** What the reads carry beside the session's context. */
  context?: () => Context;
  /** In place of the account's time zone, by whose days the server counts what it computes for the rows. */
  tz?: string;
  /** Completes the rows of each page before they are shown. */
  prepare?: (rows: T[]) => T[];
  sums?: readonly ListSum[];
  /** Reads no ids for a view's pager, and shows no count. */
  withoutPager?: boolean;

  /** Looks into "name", from two letters on and without the list's context, unless this says otherwise. */
  search?: { fields?: readonly string[]; shortest?: number; context?: () => Context };

  // A list that has none of the next four has no toolbar.
  orders?: readonly OrderRow[];
  /** All but "All", which comes first. Built at each entry: "today" means today. */
  filters?: () => readonly FilterRow[];
  /** All but "None", which comes first. */
  groups?: readonly GroupRow[];
  /** Adds the favourites button and is the term behind it. */
  favorites?: () => DomainTerm;
  /** The favourites stay on through other choices, pulls and returns. */
  keepsFavorites?: boolean;
  /** The numbers of the options chosen at first; else it is the first of each. */
  startsWith?: PerChoice<number>;
  /** Keys under which the device keeps what the user chose. */
  keptUnder?: PerChoice<string>;

  /** What the grouped read by this term asks for, where it isn't the term's field, no order and the list's context. */
  groupRead?: (parameter: string) => {
    fields?: FieldList;
    orderby?: string | false;
    context?: Context;
    /** In place of the user's time zone: "UTC" for picked days, which the server keeps as midnights. */
    tz?: string;
  };
  /** Words for a value by which the list is grouped, false too; without any the value shows. */
  groupTitle?: (parameter: string, value: unknown) => unknown;
  /** A group that is open at once and has no header, provided that it comes first. */
  leadingGroup?: (parameter: string, value: unknown) => boolean;

  /** Stores the order of the rows after one was dragged. */
  saveOrder?: (ids: number[]) => Promise<unknown>;

  /** Addresses up to the record's id. */
  viewAddress?: string;
  editAddress?: string;
  /** Adds the button for a new record. */
  addAddress?: string;
  addIcon?: IconName;
  /** The rights behind `canAdd` and `canEdit`; everybody has them when missing. */
  mayAdd?: () => Promise<unknown>;
  mayEdit?: () => Promise<unknown>;
}
