import { CdkFixedSizeVirtualScroll, CdkVirtualForOf, CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import {
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  isSignal,
  type OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { idle } from '@core/tools/idle';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { chosenList, itemKey, itemText, plain, type SelectOptions } from './choices';

interface Row {
  key: string;
  text: string;
  item: unknown;
  /** What the search compares, once it is worked out. */
  plain?: string;
}

const plainOf = (row: Row): string => (row.plain ??= plain(row.text));

/** Up to here all rows are drawn, each as high as its name needs; beyond, only those on the screen, of two lines. */
const FEW_ROWS = 200;
/** So many names are made ready for the search between two frames. */
const NAMES_A_STEP = 500;
const LOWEST_ROW = 52;
const AROUND_LINES = 8;

/** The sheet behind every choice from a list: search, rows, confirm. Stays quick with ten thousand rows. */
@Component({
  selector: 'app-select-sheet',
  imports: [
    CdkFixedSizeVirtualScroll,
    CdkVirtualForOf,
    CdkVirtualScrollViewport,
    IconComponent,
    SheetComponent,
    TranslatePipe,
  ],
  templateUrl: './select-sheet.component.html',
  styleUrl: './select-sheet.component.css',
})
export class SelectSheetComponent implements OnInit {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyed = inject(DestroyRef);

  readonly options = input.required<SelectOptions<unknown>>();

  private readonly viewport = viewChild(CdkVirtualScrollViewport);
  private readonly search = signal('');
  private waiting: ReturnType<typeof setTimeout> | undefined;

  private readonly chosen = signal<ReadonlyMap<string, unknown>>(new Map());

  private readonly items = computed(() => {
    const { items } = this.options();
    return isSignal(items) ? items() : items;
  });
  protected readonly isLoading = computed(() => !this.items());
  private readonly rows = computed(() => this.toRows(this.items() ?? []));

  /** Chosen ones that the list lacks come first among several, so that they can be given up too. */
  private readonly extraRows = computed(() => {
    const { chosen, multiple } = this.options();
    if (!multiple) return [];
    const known = new Set(this.rows().map((row) => row.key));
    return this.toRows(chosenList(chosen, true)).filter((row) => row.text && !known.has(row.key));
  });
  private readonly allRows = computed(() => [...this.extraRows(), ...this.rows()]);

  protected readonly matches = computed(() => {
    const searched = this.search();
    return searched ? this.allRows().filter((row) => plainOf(row).includes(searched)) : this.allRows();
  });

  /** For those who don't see the rows that are left. */
  protected readonly found = computed(() => this.search() && `${this.options().title}: ${this.matches().length}`);

  protected readonly isLong = computed(() => this.allRows().length > FEW_ROWS);
  /** Room for two lines, whatever the size of the phone's text. */
  protected readonly rowHeight =
    Math.max(LOWEST_ROW, 2 * parseFloat(getComputedStyle(document.body).lineHeight) + AROUND_LINES) || LOWEST_ROW;
  /** Stays while a search narrows the rows: nothing jumps under the finger. */
  protected readonly listHeight = computed(() => this.rowHeight * Math.max(this.allRows().length, 2));

  constructor() {
    effect(() => void this.prepareSearch(this.rows()));
  }

  ngOnInit(): void {
    const { chosen, multiple } = this.options();
    this.chosen.set(new Map(chosenList(chosen, !!multiple).map((item) => [itemKey(item), item])));
    this.measureWhenShown();
    this.destroyed.onDestroy(() => clearTimeout(this.waiting));
  }

  protected isChosen(row: Row): boolean {
    return this.chosen().has(row.key);
  }

  protected toggle(row: Row): void {
    this.chosen.update((before) => {
      if (!this.options().multiple) return new Map([[row.key, row.item]]);
      const after = new Map(before);
      if (!after.delete(row.key)) after.set(row.key, row.item);
      return after;
    });
  }

  protected onSearch(text: string): void {
    clearTimeout(this.waiting);
    this.waiting = setTimeout(() => {
      this.search.set(plain(text.trim()));
      this.viewport()?.scrollToIndex(0);
    }, this.options().searchDelay);
  }

  protected confirm(): void {
    const chosen = this.chosen();
    const listed = this.rows().filter((row) => chosen.has(row.key));
    const known = new Set(listed.map((row) => row.key));
    const kept = [...chosen].filter(([key]) => !known.has(key)).map(([, item]) => item);
    const items = [...kept, ...listed.map((row) => row.item)];
    const { multiple, allowsNone } = this.options();
    closeSheet(this.host, multiple ? items : (items[0] ?? (allowsNone ? false : undefined)));
  }

  protected clear(): void {
    closeSheet(this.host, this.options().multiple ? [] : false);
  }

  private toRows(items: readonly unknown[]): Row[] {
    return items.map((item) => ({ key: itemKey(item), text: itemText(item), item }));
  }

  /** In idle moments, so that the first letter of a search doesn't wait for thousands of names. */
  private async prepareSearch(rows: readonly Row[]): Promise<void> {
    for (let first = 0; first < rows.length; first += NAMES_A_STEP) {
      await idle();
      if (this.destroyed.destroyed) return;
      rows.slice(first, first + NAMES_A_STEP).forEach(plainOf);
    }
  }

  /** The list has no height until the sheet is shown, and another one when the keyboard comes. */
  private measureWhenShown(): void {
    let shown = false;
    const observer = new ResizeObserver(() => {
      const viewport = this.viewport();
      if (!viewport || !this.host.offsetHeight) return;
      viewport.checkViewportSize();
      if (!shown) viewport.scrollToIndex(Math.max(0, this.firstChosen() - 1));
      shown = true;
    });
    observer.observe(this.host);
    this.destroyed.onDestroy(() => observer.disconnect());
  }

  private firstChosen(): number {
    return this.allRows().findIndex((row) => this.isChosen(row));
  }
}
