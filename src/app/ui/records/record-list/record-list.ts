import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { Translate } from '@core/i18n/inject-translate';
import { endWith, isHeldBack } from '@core/server/failures';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import { Newest } from '@core/tools/newest';
import { OffsetList } from '@data/offset-list';
import { isSameRecord } from '@data/same-record';
import type { ListOption } from '@ui/lists/list-toolbar/options';
import { type ChoiceName, type ChoiceStore, type LeftChoices, ListChoices } from './list-choices';
import { groupKey, type GroupReply, ListGroup } from './list-group';
import { ListReads, type ListServer } from './list-reads';
import { addUp } from './list-sums';
import type { ListTable } from './list-table';

/** What a list needs of the app. */
export interface ListServices {
  odoo: ListServer & Pick<OdooProvider, 'session'>;
  loading: Pick<LoadingService, 'during' | 'showError'>;
  store: ChoiceStore;
  translate: Translate;
}

/** A list as its page has left it. */
export interface LeftList {
  choices: LeftChoices;
  /** The open groups. */
  open: readonly unknown[];
}

/** A load begins anew, under the overlay or without it, or it renews what is held and keeps the place. */
type Load = 'overlay' | 'quiet' | 'renew';

/**
 * The steps of every record list: it loads rows or groups with their totals, and changes them in place. Of overlapping
 * loads only the newest counts, with all that follows from it.
 */
export class RecordList<T extends RecordRow> {
  readonly choices: ListChoices<T>;
  readonly flat: OffsetList<T>;
  readonly groups = signal<readonly ListGroup<T>[]>([]);
  readonly sums = signal<Readonly<Record<string, number>>>({});
  readonly isLoading = signal(true);
  /** The last load didn't come, and why. Pages that fail tell of it in their place. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);
  /** Whose rows are shown: those of the open groups, or all. */
  readonly shown = computed(() => {
    const open = this.groups().filter((group) => group.show());
    return this.groups().length ? open.map(({ paged }) => paged) : [this.flat];
  });
  readonly hasRows = computed(() => this.flat.records().length + this.groups().length > 0);
  readonly isAwaited = computed(() => !this.hasRows() && this.isLoading());
  readonly isEmpty = computed(() => {
    if (this.isLoading() || this.failed()) return false;
    return this.choices.isGrouped() ? !this.groups().length : this.flat.isEmpty();
  });

  private readonly reads: ListReads<T>;
  private readonly loads = new Newest();
  private readonly figureReads = new Newest();
  /** What the first read brings again. */
  private earlier?: LeftList & { held: readonly number[] };
  private savingOrder: Promise<unknown> = Promise.resolve();

  constructor(
    readonly table: ListTable<T>,
    private readonly services: ListServices,
  ) {
    this.choices = new ListChoices(table, services.store, services.translate);
    this.reads = new ListReads(table, this.choices, services.odoo);
    this.flat = new OffsetList(this.reads.rowsOf(() => this.reads.base));
  }

  /**
   * The first showing of the list, or one with another scope; with `earlier`, as it was left, and with so many rows in
   * each list that was shown.
   */
  enter(earlier?: LeftList, held: readonly number[] = []): Promise<void> {
    this.reads.forgetScope();
    this.choices.endFavorites();
    if (earlier) this.choices.takeUp(earlier.choices);
    this.earlier = earlier && { ...earlier, held };
    return this.restart();
  }

  left(): LeftList {
    const open = this.groups().filter((group) => group.show());
    // Who goes on before the groups have come still finds them open later.
    return { choices: this.choices.left(), open: this.earlier?.open ?? open.map(({ key }) => key) };
  }

  /** Reads again behind the rows that are shown, since the records may have changed. All choices stay. */
  reload(): Promise<void> {
    return this.hasRows() ? this.load('renew') : this.restart();
  }

  /** A pull: the list begins anew. */
  refresh(): Promise<void> {
    this.choices.endFavorites();
    return this.load('quiet');
  }

  choose(choice: ChoiceName, option: ListOption): Promise<void> {
    this.choices.choose(choice, option);
    this.choices.endFavorites();
    return this.restart();
  }

  changeFavorites(isOn: boolean): Promise<void> {
    this.choices.onlyFavorites.set(isOn);
    return this.restart();
  }

  search(text: string): Promise<void> {
    this.choices.searchText.set(text);
    if (!text) this.choices.endFavorites();
    return this.restart('quiet');
  }

  /** Adds the next page. The ids and sums are known since the first one, unless records came or went. */
  async next(): Promise<void> {
    if (this.flat.failed() && !this.hasRows()) return this.restart();
    const before = this.flat.total();
    await this.flat.next();
    if (!this.isLoading() && this.flat.total() !== before) void this.readFigures();
  }

  async toggleGroup(group: ListGroup<T>): Promise<void> {
    if (group.show()) group.show.set(false);
    else await this.openGroup(group);
  }

  /** The ids that a view's pager steps through from this record; those held, until all are known. */
  idsAround(id: number): readonly number[] {
    const paged = this.pagedOf(id);
    return paged.allIds?.includes(id) ? paged.allIds : paged.records().map((row) => row.id);
  }

  groupOf(id: number): ListGroup<T> | undefined {
    return this.groups().find(({ paged }) => paged.has(id));
  }

  /**
   * Reads a row again, and tells whether it still is what the user has seen. Else it stands there as it is now, before
   * the list is read again: that may take its time.
   */
  async isAsSeen(row: T): Promise<boolean> {
    const now = await this.reads.row(row.id);
    if (now && isSameRecord(row, now)) return true;
    if (now) this.patch(row, now);
    else this.remove(row);
    return false;
  }

  /** Changes a row where it stands. */
  patch({ id }: RecordRow, values: Partial<T>): void {
    this.pagedOf(id).patch(id, values);
  }

  /** Takes a row out; a group goes with its last one. */
  remove({ id }: RecordRow): void {
    const group = this.groupOf(id);
    const paged = group?.paged ?? this.flat;
    if (!paged.has(id)) return;
    paged.remove(id);
    group?.count.update((count) => count - 1);
    if (group?.count() === 0) this.groups.update((groups) => groups.filter((other) => other !== group));
    if (this.table.sums) void this.readFigures();
  }

  /** Moves a row to the end of the group with this value or id. Where there is no such group yet, all are read again. */
  async moveToGroup({ id }: RecordRow, key: unknown): Promise<void> {
    const from = this.groupOf(id);
    const to = this.groups().find((group) => group.key === key);
    if (!from || from === to) return;
    if (!to) return this.reload();
    const row = from.paged.records().find((other) => other.id === id)!;
    this.remove(row);
    to.count.update((count) => count + 1);
    if (to.show()) to.paged.append(row);
  }

  /** A dragged row stays where it was dropped, whatever the server says. Orders go out one after the other. */
  async drop(paged: OffsetList<T>, from: number, to: number): Promise<void> {
    if (from === to) return;
    paged.shift(from, to);
    const ids = paged.records().map(({ id }) => id);
    const { session } = this.services.odoo;
    await (this.savingOrder = this.savingOrder
      .then(() => {
        endWith(session);
        return this.table.saveOrder?.(ids);
      })
      .catch((failure: unknown) => this.services.loading.showError(failure)));
  }

  private pagedOf(id: number): OffsetList<T> {
    return this.groupOf(id)?.paged ?? this.flat;
  }

  /** What was shown doesn't belong to the new choice. */
  private restart(how: Load = this.choices.searchText() ? 'quiet' : 'overlay'): Promise<void> {
    this.flat.clear();
    this.groups.set([]);
    this.sums.set({});
    return this.load(how);
  }

  private load(how: Load): Promise<void> {
    this.choices.build();
    const reading = this.read(how);
    return how === 'overlay' ? this.services.loading.during(reading) : reading;
  }

  private async read(how: Load): Promise<void> {
    const isCurrent = this.loads.start();
    this.figureReads.start();
    this.isLoading.set(true);
    this.failed.set(undefined);
    try {
      const scope = await this.reads.scope();
      if (!isCurrent()) return;
      this.reads.base = scope;
      if (this.choices.isGrouped()) await this.readGroups(how, isCurrent);
      else await (how === 'renew' || this.earlier ? this.flat.reload(this.earlier?.held[0]) : this.flat.refresh());
      if (!isCurrent() || this.flat.failed()) return;
      this.earlier = undefined;
      void this.readFigures();
    } catch (failure) {
      if (!isCurrent()) return;
      this.failed.set({ failure });
      if (!this.flat.records().length && !isHeldBack(failure)) this.services.loading.showError(failure);
    } finally {
      if (isCurrent()) this.isLoading.set(false);
    }
  }

  private async readGroups(how: Load, isCurrent: () => boolean): Promise<void> {
    const { parameter } = this.choices.grouping()!;
    const replies = await this.reads.groups();
    if (!isCurrent()) return;
    const held = new Map((how === 'renew' ? this.groups() : []).map((group) => [group.key, group]));
    const toGroup = (reply: GroupReply) => {
      const group = held.get(groupKey(reply[parameter]));
      group?.take(reply);
      return group ?? new ListGroup<T>(parameter, reply, (domain) => this.reads.rowsOf(domain));
    };
    this.groups.set(replies.map(toGroup));
    const open = new Map(this.earlier?.open.map((key, at) => [key, this.earlier?.held[at]]));
    for (const [index, group] of this.groups().entries()) {
      group.isLeading.set(!index && !!this.table.leadingGroup?.(parameter, group.value()));
      const isOpen = group.show() || group.isLeading() || open.has(group.key);
      if (isOpen) void this.openGroup(group, open.get(group.key));
    }
  }

  private async openGroup(group: ListGroup<T>, least?: number): Promise<void> {
    const { paged } = group;
    const isShown = () => group.show() && this.groups().includes(group);
    group.show.set(true);
    try {
      await paged.reload(least);
    } catch (failure) {
      if (isShown()) this.failed.set({ failure });
      return;
    }
    paged.allIds = undefined;
    if (this.table.withoutPager || paged.records().length >= paged.total() || !isShown()) return;
    const all = await this.reads.ids(group.reply().__domain, paged.total()).catch(() => undefined);
    paged.allIds = all?.map(({ id }) => id);
  }

  /** The rows are shown before this answers: on a long list it takes its time. */
  private async readFigures(): Promise<void> {
    const { sums, withoutPager } = this.table;
    const isGrouped = this.choices.isGrouped();
    if (!sums && (withoutPager || isGrouped)) return;
    const isNewest = this.figureReads.start();
    const limit = isGrouped ? 0 : this.flat.total();
    const all = await this.reads.ids(this.reads.base, limit, this.reads.sumFields()).catch(() => undefined);
    if (!isNewest()) return;
    this.flat.allIds = all?.map(({ id }) => id);
    this.sums.set(all ? addUp(sums ?? [], all) : {});
  }
}
