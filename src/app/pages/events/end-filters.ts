import { dateFilters } from '@ui/records/record-list/date-filters';

/** The ranges of days by which events are narrowed: it is their end that counts. */
export const endFilters = () =>
  dateFilters(15, 'date_end', [
    'ThisWeek',
    'LastWeek',
    'Last7Day',
    'ThisMonth',
    'LastMonth',
    'Last30Day',
    'ThisYear',
    'LastYear',
    'Last365Day',
  ]);
