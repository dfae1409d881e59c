import { computed, signal } from '@angular/core';
import type { Domain, IdNamePair } from '@core/server/types';
import { dayjs } from '@core/tools/dates';
import { Loadable } from '@core/tools/loadable';
import { colorTone } from '@data/color-tone';
import type { SocialListParams } from '@data/directory/directory.provider';
import type { EventsDataService } from '@data/events/events-data.service';
import type { SocialEvent } from '@data/events/events.models';
import { myEventListModel } from '@data/events/my-events.models';
import { type ListPage, PagedList } from '@data/paged-list';
import type { CalendarEvent } from '@ui/lists/calendar/placing';
import { type GroupbyOption, type OrderbyOption, termsOf } from '@ui/lists/list-toolbar/options';
import { dateOptions, groupbyList, orderbyList, UPCOMING } from './event-options';

const PAGE_SIZE = 10;
/** The calendar reads all at once, so that a swipe asks for nothing. */
const ALL = 50_000;

export interface EventChoices {
  text: string;
  /** The number of the date option: its terms follow the clock. */
  date: number;
  country?: IdNamePair;
  category?: IdNamePair;
  order: OrderbyOption;
  grouping: GroupbyOption;
}

/** The events that match the user's choices: page by page for the cards, and all of them for the calendar. */
export class EventFinder extends PagedList<SocialEvent> {
  readonly choices = signal<EventChoices>({
    text: '',
    date: UPCOMING,
    order: orderbyList[0]!,
    grouping: groupbyList[0]!,
  });
  readonly calendar = new Loadable<CalendarEvent[]>();

  private readonly loads = signal(0);
  readonly dates = computed(() => {
    this.loads();
    return dateOptions(this.partnerId());
  });
  readonly date = computed(() => this.dates().find(({ value }) => value === this.choices().date) ?? this.dates()[0]!);

  /** The cards by country, or undefined while they aren't grouped. Events without a country have no title. */
  readonly groups = computed(() => {
    if (!this.choices().grouping.parameter) return undefined;
    const groups = new Map<string, SocialEvent[]>();
    for (const event of this.records()) {
      const title = event.country_id ? event.country_id[1] : '';
      groups.set(title, [...(groups.get(title) ?? []), event]);
    }
    return [...groups].map(([title, list]) => ({ title, list }));
  });

  constructor(
    private readonly events: Pick<EventsDataService, 'getListMyEvents'>,
    private readonly partnerId: () => number | undefined,
  ) {
    super('event.event', PAGE_SIZE);
  }

  /** What the calendar held goes at once. */
  loadCalendar(): Promise<void> {
    return this.calendar.load(() => this.readAll());
  }

  /** Reads behind what is shown, which a failure leaves alone. */
  renewCalendar(): Promise<void> {
    const held = this.calendar.value();
    return this.calendar.renew(() => (held ? this.readAll().catch(() => held) : this.readAll()));
  }

  protected readPage(page: number, times: number): Promise<ListPage<SocialEvent>> {
    if (page === 1) this.readClock();
    const { grouping, order } = this.choices();
    return this.ask({ sorting: grouping.parameter || order.orderby, page, step: PAGE_SIZE * times });
  }

  /** "Now" and the ranges of days stand still from one load to the next, so that its pages fit together. */
  private readClock(): void {
    this.loads.update((loads) => loads + 1);
  }

  private async readAll(): Promise<CalendarEvent[]> {
    this.readClock();
    const { items } = await this.ask({ sorting: 'date_begin', step: ALL });
    return items.map(({ id, name, date_begin, date_end, color }) => ({
      id,
      title: name,
      startTime: dayjs.utc(date_begin || null).toDate(),
      endTime: date_end ? dayjs.utc(date_end).toDate() : undefined,
      tone: colorTone(color),
    }));
  }

  private ask(params: SocialListParams): Promise<ListPage<SocialEvent>> {
    const { text, country, category } = this.choices();
    const search: Domain = [...termsOf(this.date())];
    if (text) search.unshift(['name', 'ilike', text]);
    if (country) search.push(['country_id.id', 'in', [String(country[0])]]);
    if (category) search.push(['event_type_id', 'in', [String(category[0])]]);
    return this.events.getListMyEvents({ search, fields: { items: myEventListModel, pager: [] }, ...params });
  }
}
