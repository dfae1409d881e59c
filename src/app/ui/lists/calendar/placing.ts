import { type Day, dayOf } from './days';

/** What a calendar shows. */
export interface CalendarEvent {
  id: number;
  title: string;
  startTime: Date;
  endTime?: Date;
  /** A CSS colour. */
  tone?: string;
}

/** An event with the local days that it touches. */
export interface Placed {
  event: CalendarEvent;
  first: Day;
  last: Day;
  /** Minutes on the clock: where it begins on its first day, and where it ends on its last. */
  from: number;
  to: number;
}

/** A short event in one day of a week, in the `column` of as many `columns` as stand side by side there. */
export interface Block {
  event: CalendarEvent;
  from: number;
  to: number;
  column: number;
  columns: number;
  /** It began the day before. */
  goesOn: boolean;
}

const DAY_MINUTES = 24 * 60;
/** A block is never lower than a finger. */
const SHORTEST_MINUTES = 55;

const minutesOf = (time: Date) => time.getHours() * 60 + time.getMinutes();

/** In the order of their starts. One that ends at midnight doesn't touch the next day; one without an end has one day. */
export function place(events: readonly CalendarEvent[]): Placed[] {
  const dated = events.filter(({ startTime }) => !Number.isNaN(startTime.getTime()));
  return dated
    .sort((a, b) => +a.startTime - +b.startTime)
    .map((event) => {
      const { startTime, endTime } = event;
      const [first, from] = [dayOf(startTime), minutesOf(startTime)];
      if (!endTime || !(endTime > startTime)) return { event, first, last: first, from, to: from };
      const lastMoment = new Date(+endTime - 1);
      return { event, first, last: dayOf(lastMoment), from, to: minutesOf(lastMoment) + 1 };
    });
}

export const touching = (placed: readonly Placed[], day: Day): Placed[] =>
  placed.filter(({ first, last }) => first <= day && last >= day);

/** Whether it lasts a whole day or more. */
export const isLong = ({ first, last, from, to }: Placed): boolean =>
  (last - first) * DAY_MINUTES + to - from >= DAY_MINUTES;

/** The events of each of some days that follow one another, found in one walk: there may be thousands. */
export function byDay(placed: readonly Placed[], days: readonly Day[]): Placed[][] {
  const lists = days.map((): Placed[] => []);
  const [start, end] = [days[0]!, days.at(-1)!];
  for (const one of placed) {
    if (one.first > end) break;
    for (let day = Math.max(one.first, start); day <= Math.min(one.last, end); day++) lists[day - start]!.push(one);
  }
  return lists;
}

/** For each day, the events that its lanes show. One keeps its lane through its days; the others take what is free. */
export function inLanes(eventsByDay: readonly Placed[][], count: number): (Placed | undefined)[][] {
  let lanes = new Array<Placed | undefined>(count).fill(undefined);
  return eventsByDay.map((events) => {
    const running = lanes.map((one) => (one && events.includes(one) ? one : undefined));
    const waiting = events.slice(0, count).filter((one) => !running.includes(one));
    return (lanes = running.map((one) => one ?? waiting.shift()));
  });
}

/** The events of a day, those that overlap side by side; what `most` columns can't hold is left out. */
export function inColumns(placed: readonly Placed[], day: Day, most: number): Block[] {
  const blocks: Block[] = [];
  /** The blocks that overlap one another, and the minute at which each of their columns is free again. */
  let group: Block[] = [];
  let ends: number[] = [];
  for (const one of touching(placed, day)) {
    const from = one.first < day ? 0 : one.from;
    const to = Math.max(one.last > day ? DAY_MINUTES : one.to, from + SHORTEST_MINUTES);
    if (ends.every((end) => end <= from)) [group, ends] = [[], []];
    const free = ends.findIndex((end) => end <= from);
    const column = free < 0 ? ends.length : free;
    if (column >= most) continue;
    ends[column] = to;
    const block = { event: one.event, from, to, column, columns: 0, goesOn: one.first < day };
    blocks.push(block);
    group.push(block);
    for (const other of group) other.columns = ends.length;
  }
  return blocks;
}
