import { dateFilters, LONGER_RANGES } from '@ui/records/record-list/date-filters';

/** The ranges of days by which events are narrowed: it is their end that counts. */
export const endFilters = () => dateFilters(15, { time: 'date_end' }, LONGER_RANGES);
