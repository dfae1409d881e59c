/*
 * Supplies the options by which events are sorted, grouped and filtered by date. Sorting and
 * grouping are fixed lists, while the date options are built anew by each call, as their terms
 * hold the current time and the user's partner.
 */
import { DateTool } from '@core/tools/date-tool';
import type { FilterbyOption, GroupbyOption, OrderbyOption } from '@ui/lists/list-toolbar/options';
import type { FilterRow } from '@ui/records/record-list/list-table';
import { endFilters } from '../end-filters';

/**
 * These numbers identify two date options outside this list: `EventFinder` begins with UPCOMING,
 * and the page switches between the two.
 */
export const UPCOMING = 5;
export const ATTENDING = 4;

/**
 * The first entry is the one that `EventFinder` begins with, as in `groupbyList`.
 */
export const orderbyList: readonly OrderbyOption[] = [
  { value: 7, name: 'SOCIAL_ORDERBY_LABEL_MORERECENT', orderby: 'date_begin_desc' },
  { value: 8, name: 'SOCIAL_ORDERBY_LABEL_LESSRECENT', orderby: 'date_begin' },
  { value: 9, name: 'SOCIAL_ORDERBY_LABEL_NAMEAZ', orderby: 'name' },
  { value: 10, name: 'SOCIAL_ORDERBY_LABEL_NAMEZA', orderby: 'name_desc' },
];

export const groupbyList: readonly GroupbyOption[] = [
  { value: 1, name: 'COMUN_GROUPSBY_NONE', parameter: '', fields: '-' },
  { value: 2, name: 'PROFILE_VIEW_LABEL_ADDRESS_PH5', parameter: 'country_id', fields: '-' },
];

/** As of now; the user's own events are offered once their partner is known. */
export function dateOptions(partnerId: number | undefined): FilterbyOption[] {
  // The 0 never reaches the server: without a partner this row is left out below.
  const attending: FilterRow = [ATTENDING, 'EVENT_IATTEND', [['registration_ids.partner_id', 'in', [partnerId ?? 0]]]];
  // UPCOMING has to stay first, as `EventFinder` falls back to the first row when the chosen
  // number isn't offered.
  const rows: FilterRow[] = [
    [UPCOMING, 'EVENT_FILTER_NEXT', ['&', ['state', '!=', 'cancel'], ['date_end', '>', DateTool.getThisDayUtc()]]],
    ...(partnerId ? [attending] : []),
    ...endFilters(),
    [2, 'EVENT_FILTER_NOCONFIRMED', [['state', '=', 'draft']]],
    [3, 'EVENT_FILTER_CONFIRMED', [['state', '=', 'confirm']]],
    [6, 'EVENT_FILTER_ARCHIVED', [['active', '=', false]]],
  ];
  return rows.map(([value, name, domain]) => ({ value, name: String(name), domain }));
}
