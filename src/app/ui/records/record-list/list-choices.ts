import { computed, signal } from '@angular/core';
import type { Translate } from '@core/i18n/inject-translate';
import type { Domain, RecordRow } from '@core/server/types';
import type { LocalConfigProvider } from '@core/settings/local-config.provider';
import {
  type FilterbyOption,
  type GroupbyOption,
  type ListOption,
  type OrderbyOption,
  termsOf,
} from '@ui/lists/list-toolbar/options';
import type { FilterRow, GroupRow, Label, ListTable, PerChoice } from './list-table';

/** Shorter texts would match nearly everything. */
const SHORTEST_SEARCH = 2;
const NO_GROUPS: GroupRow = [1, 'COMUN_GROUPSBY_NONE', '-'];
const NO_FILTER: FilterRow = [1, 'COMUN_ALL', []];

/** What was searched for and chosen. */
export interface LeftChoices {
  searchText: string;
  onlyFavorites: boolean;
  chosen: PerChoice<number>;
}

export type ChoiceName = keyof PerChoice<unknown>;
export type ChoiceStore = Pick<LocalConfigProvider, 'getObject' | 'setObject'>;

/** What a list offers and what is chosen of it, and what follows from that for its reads. */
export class ListChoices<T extends RecordRow> {
  readonly orders = signal<readonly OrderbyOption[]>([]);
  readonly filters = signal<readonly FilterbyOption[]>([]);
  readonly groupings = signal<readonly GroupbyOption[]>([]);
  readonly onlyFavorites = signal(false);
  readonly searchText = signal('');

  private readonly chosen = signal<PerChoice<number>>({});
  readonly order = computed(() => this.among(this.orders(), 'order'));
  readonly filter = computed(() => this.among(this.filters(), 'filter'));
  readonly grouping = computed(() => this.among(this.groupings(), 'grouping'));
  /** The same for all pages of an entry, also past midnight. */
  private readonly filterTerms = computed(() => {
    const filter = this.filter();
    return filter ? termsOf(filter) : [];
  });
  readonly isGrouped = computed(() => (this.grouping()?.parameter ?? '-') !== '-');

  constructor(
    private readonly table: ListTable<T>,
    private readonly store: ChoiceStore,
    private readonly translate: Translate,
  ) {}

  /** Dates follow the clock, so the options are built anew at each entry. */
  build(): void {
    const { orders = [], filters, groups, keptUnder = {} } = this.table;
    this.orders.set(orders.map(([value, text, orderby]) => this.option(value, text, { orderby })));
    const allFilters = filters ? [NO_FILTER, ...filters()] : [];
    this.filters.set(allFilters.map(([value, text, domain]) => this.option(value, text, { domain })));
    this.groupings.set(
      (groups ? [NO_GROUPS, ...groups] : []).map(([value, text, parameter]) => {
        const fields: GroupbyOption['fields'] = parameter === '-' ? '-' : [parameter.split(':')[0]!];
        return this.option(value, text, { parameter, fields });
      }),
    );
    const kept = Object.entries(keptUnder).map(([choice, key]) => [
      choice,
      this.store.getObject<ListOption>(key)?.value,
    ]);
    this.chosen.update((chosen) => ({ ...Object.fromEntries(kept), ...chosen }));
  }

  /** Takes what the user chose. */
  choose(choice: ChoiceName, option: ListOption): void {
    this.preset({ [choice]: option.value });
    const key = this.table.keptUnder?.[choice];
    if (key) this.store.setObject(key, option);
  }

  /** Chooses by number, without keeping it on the device; the next load goes by it. */
  preset(values: PerChoice<number>): void {
    this.chosen.update((chosen) => ({ ...chosen, ...values }));
  }

  /** Forgets what narrows the list, also the filter that the device keeps. */
  widen(): void {
    this.searchText.set('');
    this.onlyFavorites.set(false);
    this.preset({ filter: NO_FILTER[0] });
  }

  left(): LeftChoices {
    return { searchText: this.searchText(), onlyFavorites: this.onlyFavorites(), chosen: this.chosen() };
  }

  takeUp({ searchText, onlyFavorites, chosen }: LeftChoices): void {
    this.searchText.set(searchText);
    this.onlyFavorites.set(onlyFavorites);
    this.preset(chosen);
  }

  endFavorites(): void {
    if (!this.table.keepsFavorites) this.onlyFavorites.set(false);
  }

  /** What is added to the conditions that always hold. */
  terms(): Domain {
    const favorites = this.onlyFavorites() && this.table.favorites ? [this.table.favorites()] : [];
    return [...this.filterTerms(), ...favorites, ...this.searchTerms()];
  }

  context(): Record<string, unknown> {
    const { context, search } = this.table;
    return { ...(this.searchTerms().length ? search?.context : context)?.() };
  }

  /**
   * Among equal values a server keeps no order, so that pages would lose rows; under a falling sort the newest is first.
   * An empty sort is the model's own.
   */
  sort(): string {
    const sort = this.order()?.orderby ?? '';
    if (!sort || /(^|,)\s*id(\s+\w+)?\s*$/.test(sort)) return sort;
    return /\sdesc\s*$/i.test(sort) ? `${sort}, id DESC` : `${sort}, id`;
  }

  /** Its name is looked up when it is shown: a list that the app starts on may be there before its texts. */
  private option<More>(value: number, text: Label, more: More): ListOption & More {
    const { translate } = this;
    return {
      value,
      get name() {
        return (typeof text === 'string' ? [text] : text).map(translate).join('');
      },
      ...more,
    };
  }

  private searchTerms(): Domain {
    const { fields = ['name'], shortest = SHORTEST_SEARCH } = this.table.search ?? {};
    if (this.searchText().length < shortest) return [];
    const either: Domain = fields.slice(1).map(() => '|');
    return [...either, ...fields.map((field): Domain[number] => [field, 'ilike', this.searchText()])];
  }

  private among<O extends ListOption>(options: readonly O[], choice: ChoiceName): O | undefined {
    const numbered = (number?: number) => options.find(({ value }) => value === number);
    return numbered(this.chosen()[choice]) ?? numbered(this.table.startsWith?.[choice]) ?? options[0];
  }
}
