import { afterEveryRender, afterNextRender, effect, ElementRef, inject, Injector, untracked } from '@angular/core';
import { keepAsLeft } from '@core/navigation/page-life';
import { Newest } from '@core/tools/newest';
import { painted } from '@core/tools/painted';
import type { GrowingList } from '@data/growing-list';

/** The row that stands first on the screen. */
interface Place {
  id: number;
  /** Its number in the list. */
  at: number;
  /** How far below the upper edge it begins. */
  top: number;
}

interface LeftPlace extends Place {
  /** How many rows each of the lists held. */
  held: readonly number[];
  /** How many matched. */
  total: number;
}

/** Rows are drawn in steps: after so many frames without a move, all stand where they belong. */
const STILL_FRAMES = 5;

/**
 * Keeps the place in a page's lists: when rows come above it, which not every browser sees to, and for the way back to a
 * page that has ended. What it gives tells the first read, and only that, how many rows each list held there. `selector`
 * finds the rows; an element that stands for several says so in `data-rows`. Call it in a constructor.
 */
export function holdPlace(
  selector: string,
  lists: () => readonly GrowingList<{ id: number }>[],
): () => readonly number[] {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  const moves = new Newest();
  const drawn = () => new DrawnRows(host.querySelector('ion-content'), selector);
  const ids = () => lists().flatMap((list) => list.records().map(({ id }) => id));
  const total = () => lists().reduce((sum, list) => sum + list.total(), 0);

  /**
   * Scrolls on by what `way` tells, until that is nothing any more. One that leads to a fixed place is followed before
   * what was drawn is painted, so that nothing is seen to jump.
   */
  const settle = async (way: (there: DrawnRows) => number, isFixed = false) => {
    const isNewest = moves.start();
    // A browser that keeps the place by itself loses it where a row's element is made anew, as in another section.
    drawn().isHeldByBrowser = false;
    let still = 0;
    const follow = () => {
      if (isNewest() && drawn().scrollBy(way)) still = 0;
    };
    const drawing = isFixed && afterEveryRender({ mixedReadWrite: follow }, { injector });
    for (; still < STILL_FRAMES && isNewest(); still++) {
      follow();
      await painted();
    }
    if (drawing) drawing.destroy();
    if (isNewest()) drawn().isHeldByBrowser = true;
  };

  let known: readonly number[] = [];
  effect(() => {
    const now = ids();
    const before = known;
    known = now;
    if (before.every((id, at) => id === now[at])) return;
    // The screen still shows what was there before.
    const there = untracked(drawn);
    const first = there.place(before)?.at ?? before.length;
    const at = before.findIndex((id, index) => index >= first && now.includes(id));
    if (at < 0) return;
    // The user may scroll meanwhile: only how far the row is from the beginning counts.
    let depth = there.depthOf(at);
    const { scrollTop } = there;
    const pushed = (later: DrawnRows) => {
      const way = later.depthOf(ids().indexOf(before[at]!)) - depth;
      // It may still have to be drawn.
      if (!isNaN(way)) depth += way;
      return way;
    };
    const follow = () => {
      // The browser may have followed a row already, though another one than this.
      there.scrollTop = scrollTop;
      void settle(pushed);
    };
    afterNextRender({ mixedReadWrite: follow }, { injector });
  });

  const now = (): LeftPlace | undefined => {
    const place = drawn().place(ids());
    return place && { ...place, held: lists().map((list) => list.records().length), total: total() };
  };
  // Who goes on before the rows have come still finds the place later.
  const left: LeftPlace | undefined = keepAsLeft(`place in ${host.localName}`, () => (isFound ? now() : left))();
  let isFound: boolean = !left;
  if (!left) return () => [];
  const count = left.held.reduce((sum, held) => sum + held, 0);
  const waiting = afterEveryRender(() => {
    if (lists().some((list) => list.isAwaited() || list.isReading()) || drawn().count < ids().length) return;
    const now = ids().indexOf(left.id);
    // New rows may have pushed it on: as many more come, unless more are new than were held.
    const come = Math.min(total() - left.total, count);
    const missing = count + come - ids().length;
    const last = lists().at(-1);
    if (last?.failed()) return;
    if (now < 0 && last?.hasMore() && missing > 0) return void last.next(last.records().length + missing);
    end();
    void drawn().laidOut(() => settle((there) => there.topOf(now < 0 ? left.at : now) - left.top, true));
  });
  const end = () => {
    waiting.destroy();
    isFound = true;
  };
  // Who scrolls already isn't pulled away, be it that the rows come page by page.
  const takeOver = () => {
    if (!drawn().count) return;
    host.removeEventListener('touchstart', takeOver);
    end();
    moves.start();
    drawn().isHeldByBrowser = true;
  };
  host.addEventListener('touchstart', takeOver, { passive: true });
  let { held } = left;
  return () => {
    const due = held;
    held = [];
    return due;
  };
}

/** The rows of a content, in their order. One that isn't there has no place (`NaN`), and nothing moves for it. */
class DrawnRows {
  private readonly rows: readonly Element[];
  private readonly scroller?: HTMLElement | null;

  constructor(
    private readonly content: HTMLElement | null,
    selector: string,
  ) {
    const found = [...(content?.querySelectorAll<HTMLElement>(selector) ?? [])];
    this.rows = found.flatMap((row) => Array<Element>(Number(row.dataset['rows'] ?? 1)).fill(row));
    this.scroller = content?.shadowRoot?.querySelector<HTMLElement>('[part=scroll]');
  }

  get count(): number {
    return this.rows.length;
  }

  get scrollTop(): number {
    return this.scroller?.scrollTop ?? 0;
  }

  set scrollTop(top: number) {
    if (this.scroller && this.scroller.scrollTop !== top) this.scroller.scrollTop = top;
  }

  set isHeldByBrowser(isHeld: boolean) {
    this.scroller?.style.setProperty('overflow-anchor', isHeld ? '' : 'none');
  }

  /** None where the list stands at its beginning. */
  place(ids: readonly number[]): Place | undefined {
    if (!this.scroller?.scrollTop) return undefined;
    // Not all are measured, since the browser would lay out those that are far away.
    let [at, end] = [0, this.count];
    while (at < end) {
      const middle = (at + end) >> 1;
      if (this.edgeOf(middle, 'bottom') > 0) end = middle;
      else at = middle + 1;
    }
    const id = ids[at];
    return id && this.rows[at] ? { id, at, top: this.topOf(at) } : undefined;
  }

  /** How far a row begins below the upper edge. */
  topOf(at: number): number {
    return this.edgeOf(at, 'top');
  }

  /** How far it begins below the first one's place. */
  depthOf(at: number): number {
    return this.topOf(at) + this.scroller!.scrollTop;
  }

  /** Tells whether that was a move. */
  scrollBy(way: (there: this) => number): boolean {
    const { scroller } = this;
    const before = scroller?.scrollTop;
    const distance = way(this);
    if (scroller && Math.abs(distance) >= 1) scroller.scrollTop += distance;
    return scroller?.scrollTop !== before;
  }

  /** Has the browser lay out what was never near the screen: until then it only guesses the heights. */
  async laidOut(run: () => Promise<void>): Promise<void> {
    this.content?.style.setProperty('--far-rows', 'visible');
    await run();
    this.content?.style.removeProperty('--far-rows');
  }

  private edgeOf(at: number, side: 'top' | 'bottom'): number {
    const row = this.rows[at]?.getBoundingClientRect();
    return row ? row[side] - this.content!.getBoundingClientRect().top : NaN;
  }
}
