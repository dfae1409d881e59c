import type { TextKey } from '@core/i18n/text-key';
import { type DateField, DateTool } from '@core/tools/date-tool';
import type { FilterRow, Label } from './list-table';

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

const RANGE_LABELS: Record<DateRangeName, TextKey> = {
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

const RANGES = Object.keys(RANGE_LABELS) as DateRangeName[];
/** Every range but today. */
export const LONGER_RANGES = RANGES.filter((range) => range !== 'Today');
/** Those that stand near the top of the lists of sales and accounts, and the others, which end them. */
export const FIRST_RANGES: readonly DateRangeName[] = ['Today', 'Last7Day', 'ThisMonth', 'ThisYear'];
export const LAST_RANGES = RANGES.filter((range) => !FIRST_RANGES.includes(range));

/** A filter on a range of days, with the label that this range has in every list unless it brings its own. */
export function dateFilter(value: number, range: DateRangeName, field: DateField, label?: Label): FilterRow {
  return [value, label ?? RANGE_LABELS[range], () => DateTool[`getDomain_${range}`](field)];
}

/** The ten ranges of days that most lists offer, or those named; they are numbered from `first` on. */
export function dateFilters(first: number, field: DateField, ranges: readonly DateRangeName[] = RANGES): FilterRow[] {
  return ranges.map((range, index) => dateFilter(first + index, range, field));
}
