import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { Domain, RecordRow } from '@core/server/types';
import { Newest } from '@core/tools/newest';
import type { Translate } from '@ui/basics/filters/translate';
import type { FilterbyOption, GroupbyOption, OrderbyOption } from '@ui/lists/list-toolbar/options';
import { type GroupReply, ListGroup } from './list-group';
import type { FilterRow, GroupRow, Label, ListTable } from './list-table';

const PAGE = 15;
/** Coming back to a list reads again what it held, up to here, so that it stays where it was. */
const MOST_KEPT = 150;
/** Shorter texts would match nearly everything. */
const SHORTEST_SEARCH = 2;
const NO_GROUPS: GroupRow = [1, 'COMUN_GROUPSBY_NONE', '-'];
const NO_FILTER: FilterRow = [1, 'COMUN_ALL', []];

interface Query {
  domain: Domain;
  context: Record<string, unknown>;
  sort: string;
}

/** How a load shows that it runs: over the whole screen, or not at all. */
type Overlay = 'overlay' | 'quiet';

/**
 * The steps of every record list: pages, search, filters, order, groups and totals. Of overlapping loads only the
 * newest counts, with all that follows from it.
 */
export class RecordList<T extends RecordRow> {
  readonly orders = signal<readonly OrderbyOption[]>([]);
  readonly filters = signal<readonly FilterbyOption[]>([]);
  readonly groupings = signal<readonly GroupbyOption[]>([]);
  readonly order = signal<OrderbyOption | undefined>(undefined);
  readonly filter = signal<FilterbyOption | undefined>(undefined);
  readonly grouping = signal<GroupbyOption | undefined>(undefined);
  readonly onlyFavorites = signal(false);
  readonly searchText = signal('');

  readonly rows = signal<readonly T[]>([]);
  /** How many records match, and their ids in the list's order: the record pager steps through these. */
  readonly total = signal(0);
  readonly ids = signal<readonly number[]>([]);
  readonly sums = signal<Readonly<Record<string, number>>>({});
  readonly groups = signal<readonly ListGroup<T>[]>([]);
  readonly hasMoreData = signal(false);
  /** The next page didn't come: the list goes on once it is asked for again. */
  readonly isCut = signal(false);
  readonly state = signal<'loading' | 'loaded' | 'failed'>('loading');
  readonly isGrouped = computed(() => (this.grouping()?.value ?? 1) !== 1);

  private readonly loads = new Newest();
  private readonly idReads = new Newest();
  private isCurrentLoad = () => true;
  private nextPage?: Promise<void>;

  constructor(
    private readonly table: ListTable<T>,
    private readonly odoo: Pick<OdooProvider, 'searchRead4List' | 'readGroup4List'>,
    private readonly loading: Pick<LoadingService, 'show' | 'hide' | 'showError'>,
    private readonly translate: Translate,
  ) {}

  /** The first showing of the list, or one with another scope. */
  enter(): Promise<void> {
    this.buildOptions();
    return this.restart();
  }

  /** Reads again behind what is shown, since the records may have changed meanwhile. */
  async comeBack(): Promise<void> {
    this.buildOptions();
    this.onlyFavorites.set(false);
    if (!this.isGrouped()) await this.readRows('quiet', Math.min(Math.max(PAGE, this.rows().length), MOST_KEPT));
    else if (!this.table.keepsGroups || this.state() === 'failed') await this.readGroups('quiet');
  }

  refresh(): Promise<void> {
    this.buildOptions();
    this.onlyFavorites.set(false);
    return this.isGrouped() ? this.readGroups('quiet') : this.readRows('quiet');
  }

  changeOrder(order: OrderbyOption): Promise<void> {
    this.order.set(order);
    return this.restart();
  }

  changeFilter(filter: FilterbyOption): Promise<void> {
    this.filter.set(filter);
    return this.restart();
  }

  changeGrouping(grouping: GroupbyOption): Promise<void> {
    this.grouping.set(grouping);
    return this.restart();
  }

  /** Every other choice and the end of a search switch the favourites off again. */
  changeFavorites(isOn: boolean): Promise<void> {
    return this.restart(isOn);
  }

  search(text: string): Promise<void> {
    this.searchText.set(text);
    if (!text) this.onlyFavorites.set(false);
    this.clear();
    return this.isGrouped() ? this.readGroups('quiet') : this.readRows('quiet');
  }

  /** Adds the next page; one at a time. */
  next(): Promise<void> {
    if (!this.nextPage) {
      const reading = this.readNextPage().finally(() => {
        if (this.nextPage === reading) this.nextPage = undefined;
      });
      this.nextPage = reading;
    }
    return this.nextPage;
  }

  /** Closes an open group. Opening one reads on after the records that it holds. */
  async toggleGroup(group: ListGroup<T>): Promise<void> {
    if (group.show()) group.show.set(false);
    else if (await this.nextOfGroup(group)) group.show.set(true);
  }

  /** Whether the group's next page came. */
  async nextOfGroup(group: ListGroup<T>): Promise<boolean> {
    if (group.loading()) return false;
    group.loading.set(true);
    group.hasFailed.set(false);
    const isCurrent = this.isCurrentLoad;
    const query = this.query(group.reply.__domain);
    try {
      const { records, length } = await this.readPage(query, group.datas().length);
      if (!isCurrent()) return false;
      group.datas.update((datas) => joined(datas, records));
      group.hasMoreData.set(records.length === PAGE);
      void this.readIds(query, length, ['id']);
      return true;
    } catch {
      group.hasFailed.set(true);
      return false;
    } finally {
      group.loading.set(false);
    }
  }

  private restart(onlyFavorites = false): Promise<void> {
    this.onlyFavorites.set(onlyFavorites);
    this.clear();
    const overlay = this.searchText() ? 'quiet' : 'overlay';
    return this.isGrouped() ? this.readGroups(overlay) : this.readRows(overlay);
  }

  /** What was shown doesn't belong to the new choice. */
  private clear(): void {
    this.rows.set([]);
    this.groups.set([]);
    this.ids.set([]);
    this.sums.set({});
    this.hasMoreData.set(false);
  }

  private startLoad(overlay: Overlay): () => boolean {
    this.nextPage = undefined;
    this.isCurrentLoad = this.loads.start();
    this.state.set('loading');
    this.isCut.set(false);
    if (overlay === 'overlay') this.loading.show();
    return this.isCurrentLoad;
  }

  private async readRows(overlay: Overlay, limit = PAGE): Promise<void> {
    const isCurrent = this.startLoad(overlay);
    const query = this.query(this.table.domain?.() ?? []);
    try {
      const { records, length } = await this.readPage(query, 0, limit);
      if (!isCurrent()) return;
      this.rows.set(records);
      // A record that is opened before all ids are known can be paged through these.
      if (!this.ids().length) this.ids.set(records.map(({ id }) => id));
      this.total.set(length);
      this.hasMoreData.set(records.length === limit);
      this.state.set('loaded');
      void this.readIds(query, length, ['id', ...this.sumFields()], (all) => this.addUp(all));
    } catch {
      if (isCurrent()) this.state.set('failed');
    } finally {
      if (overlay === 'overlay') this.loading.hide();
    }
  }

  private async readNextPage(): Promise<void> {
    const isCurrent = this.isCurrentLoad;
    this.isCut.set(false);
    const query = this.query(this.table.domain?.() ?? []);
    try {
      const { records, length } = await this.readPage(query, this.rows().length);
      if (!isCurrent()) return;
      this.rows.update((rows) => joined(rows, records));
      this.hasMoreData.set(records.length === PAGE);
      // The ids of all matching records are known since the first page, unless some came or went.
      if (!records.length || length === this.total()) return;
      this.total.set(length);
      void this.readIds(query, length, ['id', ...this.sumFields()], (all) => this.addUp(all));
    } catch {
      if (isCurrent()) this.isCut.set(true);
    }
  }

  private async readGroups(overlay: Overlay): Promise<void> {
    const isCurrent = this.startLoad(overlay);
    const { parameter, fields } = this.grouping()!;
    const { domain, context } = this.query(this.table.domain?.() ?? []);
    const kwargs = {
      groupby: [parameter],
      fields: [...new Set([...fields, ...this.sumFields()])],
      domain,
      context,
      offset: 0,
      lazy: true,
      limit: false,
      orderby: false,
    };
    try {
      const replies = await this.odoo.readGroup4List<GroupReply>(this.table.model, [], kwargs);
      if (!isCurrent()) return;
      this.groups.set(replies.map((reply) => this.toGroup(reply, parameter, fields[0]!)));
      this.state.set('loaded');
      const idFields = this.sumFields().length ? this.sumFields() : ['id'];
      void this.readIds({ domain, context, sort: '' }, 0, idFields, () => this.addUp(replies));
    } catch {
      if (!isCurrent()) return;
      this.state.set('failed');
      this.loading.showError(this.translate('COMUN_LOADING_DATA_ERROR'));
    } finally {
      if (overlay === 'overlay') this.loading.hide();
    }
  }

  private toGroup(reply: GroupReply, parameter: string, counted: string): ListGroup<T> {
    const value = reply[parameter];
    const title = (value && this.table.groupTitle?.(parameter, value)) || value;
    return new ListGroup(reply, title, Number(reply[`${counted}_count`] ?? -1));
  }

  private async readPage({ domain, context, sort }: Query, offset: number, limit = PAGE) {
    const { model, fields, prepare } = this.table;
    const reply = await this.odoo.searchRead4List<T>(model, domain, fields, { ...context }, sort, offset, limit);
    return prepare ? { ...reply, records: prepare(reply.records) } : reply;
  }

  /** The rows are shown before this answers: on a long list it takes its time. */
  private async readIds(
    { domain, context, sort }: Query,
    limit: number,
    fields: string[],
    andThen?: (all: readonly Record<string, unknown>[]) => void,
  ): Promise<void> {
    const isNewest = this.idReads.start();
    const isCurrent = this.isCurrentLoad;
    const { model } = this.table;
    const reply = await this.odoo
      .searchRead4List<RecordRow & Record<string, unknown>>(model, domain, fields, { ...context }, sort, 0, limit)
      .catch(() => undefined);
    if (!reply || !isNewest() || !isCurrent()) return;
    this.ids.set(reply.records.map(({ id }) => id));
    andThen?.(reply.records);
  }

  private addUp(all: readonly Record<string, unknown>[]): void {
    const total = (field: string) => all.reduce((sum, record) => sum + (Number(record[field]) || 0), 0);
    this.sums.set(Object.fromEntries(this.sumFields().map((field) => [field, total(field)])));
  }

  private sumFields(): string[] {
    return (this.table.sums ?? []).map(({ field }) => field);
  }

  private query(start: Domain): Query {
    const terms = this.searchText().length < SHORTEST_SEARCH ? [] : this.searchTerms();
    return {
      domain: [
        ...start,
        ...(this.filter()?.domain ?? []),
        ...(this.onlyFavorites() && this.table.favorites ? [this.table.favorites()] : []),
        ...terms,
      ],
      context: terms.length ? {} : (this.table.context?.() ?? {}),
      sort: this.order()?.orderby ?? '',
    };
  }

  private searchTerms(): Domain {
    const fields = this.table.searchFields ?? ['name'];
    const either: Domain = fields.slice(1).map(() => '|');
    return [...either, ...fields.map((field) => [field, 'ilike', this.searchText()] as Domain[number])];
  }

  /** Labels follow the language and dates the clock, so a kept choice is taken anew from the new options. */
  private buildOptions(): void {
    const label = (text: Label) => (typeof text === 'string' ? [text] : text).map(this.translate).join('');
    this.orders.set(this.table.orders.map(([value, text, orderby]) => ({ value, name: label(text), orderby })));
    const filters = [NO_FILTER, ...this.table.filters()];
    this.filters.set(filters.map(([value, text, domain]) => ({ value, name: label(text), domain })));
    const groupings = [NO_GROUPS, ...this.table.groups];
    this.groupings.set(
      groupings.map(([value, text, parameter]) => {
        const fields = parameter === '-' ? '-' : [parameter.split(':')[0]!];
        return { value, name: label(text), parameter, fields };
      }),
    );
    this.order.update((chosen) => sameOrFirst(this.orders(), chosen));
    this.filter.update((chosen) => sameOrFirst(this.filters(), chosen));
    this.grouping.update((chosen) => sameOrFirst(this.groupings(), chosen));
  }
}

function sameOrFirst<O extends { value: number }>(options: readonly O[], chosen: O | undefined): O | undefined {
  return options.find(({ value }) => value === chosen?.value) ?? options[0];
}

/** A record that moved to a later page meanwhile must not stand twice. */
function joined<T extends RecordRow>(held: readonly T[], added: readonly T[]): T[] {
  const ids = new Set(held.map(({ id }) => id));
  return [...held, ...added.filter(({ id }) => !ids.has(id))];
}
