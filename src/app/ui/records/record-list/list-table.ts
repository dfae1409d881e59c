import type { Domain, DomainTerm, FieldList, RecordRow } from '@core/server/types';
import { DateTool } from '@core/tools/date-tool';

/** A translation key, or several whose texts are joined as they stand. */
export type Label = string | readonly string[];

/** One way to sort: its number, label and the server's sort text. */
export type OrderRow = readonly [value: number, label: Label, orderby: string];
/** One fixed filter: its number, label and terms. */
export type FilterRow = readonly [value: number, label: Label, domain: Domain];
/** One way to group: its number, label and the server's term, such as "partner_id" or "date:week". */
export type GroupRow = readonly [value: number, label: Label, parameter: string];

/** A total over all matching records, shown in the foot and on each group. */
export interface ListSum {
  field: string;
  /** A translation key. */
  label: string;
}

/** Everything in which one record list differs from another. Functions are asked anew at each use. */
export interface ListTable<T extends RecordRow> {
  model: string;
  fields: FieldList;
  /** Conditions that always hold. */
  domain?: () => Domain;
  /** What the reads carry beside the session's context; a search goes without. */
  context?: () => Record<string, unknown>;
  /** The first is chosen at the start. */
  orders: readonly OrderRow[];
  /** All but "All", which every list offers first. Built at each entry: "today" means today. */
  filters: () => readonly FilterRow[];
  /** All but "None", which every list offers first. */
  groups: readonly GroupRow[];
  /** Fields that a search looks into; "name" when missing. */
  searchFields?: readonly string[];
  sums?: readonly ListSum[];
  /** Adds the favourites button and is the term behind it. */
  favorites?: () => DomainTerm;
  /** Words for the values by which the list is grouped, where the server gives codes. */
  groupTitle?: (parameter: string, value: unknown) => unknown;
  /** Coming back to a grouped list leaves its groups as they are. */
  keepsGroups?: boolean;
  /** Completes the rows of each page before they are shown. */
  prepare?: (rows: T[]) => T[];

  /** Addresses up to the record's id. */
  viewAddress: string;
  editAddress?: string;
  /** Adds the button for a new record. */
  addAddress?: string;
  /** Whether that button shows; always when missing. */
  mayAdd?: () => Promise<boolean>;
}

type DateRangeName =
  | 'Today'
  | 'ThisWeek'
  | 'LastWeek'
  | 'Last7Day'
  | 'ThisMonth'
  | 'LastMonth'
  | 'Last30Day'
  | 'ThisYear'
  | 'LastYear'
  | 'Last365Day';

const RANGE_LABELS: Record<DateRangeName, string> = {
  Today: 'COMUN_DATE_TODAY',
  ThisWeek: 'COMUN_DATE_THISWEEK',
  LastWeek: 'COMUN_DATE_LASTWEEK',
  Last7Day: 'COMUN_DATE_LAST7DAY',
  ThisMonth: 'COMUN_DATE_THISMONTH',
  LastMonth: 'COMUN_DATE_LASTMONTH',
  Last30Day: 'COMUN_DATE_LAST1MONTH',
  ThisYear: 'COMUN_DATE_THISYEAR',
  LastYear: 'COMUN_DATE_LASTYEAR',
  Last365Day: 'COMUN_DATE_LAST1YEAR',
};

/** A filter on a range of days, with the label that this range has in every list unless it brings its own. */
export function dateFilter(value: number, range: DateRangeName, field: string, label?: Label): FilterRow {
  return [value, label ?? RANGE_LABELS[range], DateTool[`getDomain_${range}`](field)];
}
