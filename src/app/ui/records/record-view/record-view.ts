import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import { readFailureKey } from '@core/server/failure-words';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import { Loadable, type Reading } from '@core/tools/loadable';
import { Newest } from '@core/tools/newest';
import { readRecord } from '@data/erp/read-records';
import type { Action, ActionRunner, ActionTarget } from '@ui/basics/actions/action-runner';
import type { Translate } from '@ui/basics/filters/translate';
import type { RecordAction, ViewTable } from './view-table';
import type { FootButton } from './view-toolbar.component';

/** What a view needs of the app. */
export interface ViewServices {
  odoo: Pick<OdooProvider, 'call'>;
  loading: Pick<LoadingService, 'during' | 'showError'>;
  runner: ActionRunner;
  translate: Translate;
}

/** Something that is read after a record, and belongs to it alone. */
export class Related<T, V> extends Loadable<V> {
  constructor(private readonly read: (record: T, show: (first: V) => void) => ReturnType<Reading<V>>) {
    super();
  }

  follow(record: T, isSame: boolean): Promise<void> {
    const reading: Reading<V> = (show) => this.read(record, show);
    return isSame ? this.renew(reading) : this.load(reading);
  }
}

/**
 * The steps of every record view: read the record and then what belongs to it, step through the ids of the list that
 * opened it, run its actions. Only the newest read counts.
 */
export class RecordView<T extends RecordRow> implements ActionTarget<T> {
  /** The record that is asked for. */
  readonly id = signal(0);
  /** The ids that the pager steps through. */
  readonly pages = signal<readonly number[]>([]);
  /** The record that has arrived. */
  readonly data = signal<T | undefined>(undefined);
  /** True before the first read too, which has not failed. */
  readonly isLoading = signal(true);
  readonly failure = signal<unknown>(undefined);
  /** The label of the chosen tab; it is the first until one is chosen. */
  readonly tab = signal<string | undefined>(undefined);
  /** What is shown isn't what was asked for. */
  readonly isStale = computed(() => !!this.data() && this.data()!.id !== this.id());
  readonly foot_buttons = computed(() => this.buttonsOf(this.data()));

  private readonly reads = new Newest();

  constructor(
    readonly table: ViewTable<T>,
    private readonly services: ViewServices,
    private readonly related: readonly Pick<Related<T, unknown>, 'follow'>[] = [],
  ) {}

  open(id: number, pages: readonly number[] = []): Promise<void> {
    this.pages.set(pages);
    return this.updateData(id);
  }

  /** Reads the record anew, or another one. */
  async updateData(id = this.id()): Promise<void> {
    const { loading, odoo } = this.services;
    const { model, fields, read, quiet } = this.table;
    const isNewest = this.reads.start();
    this.id.set(id);
    this.isLoading.set(true);
    try {
      const reading = read ? read(id) : readRecord<T>(odoo, model, id, fields);
      const record = await (quiet ? reading : loading.during(reading));
      if (!record) throw new Error('The record is gone.');
      if (isNewest()) this.show(record);
    } catch (failure) {
      if (isNewest()) this.fail(failure);
    } finally {
      if (isNewest()) this.isLoading.set(false);
    }
  }

  /** Runs an action on the record that is shown, unless the pager has left that one. */
  async act(action: Action<T>, record = this.data()): Promise<boolean> {
    return record?.id === this.id() && this.services.runner.run(action, record, this);
  }

  reload(): Promise<void> {
    return this.updateData();
  }

  patch({ id }: RecordRow, values: Partial<T>): void {
    this.data.update((data) => (data?.id === id ? { ...data, ...values } : data));
  }

  private show(record: T): void {
    const isSame = this.data()?.id === record.id;
    this.data.set(record);
    for (const related of this.related) void related.follow(record, isSame);
  }

  /** The record shown before stays, and the pager returns to it. */
  private fail(failure: unknown): void {
    const { loading, translate } = this.services;
    this.failure.set(failure);
    this.id.update((id) => this.data()?.id ?? id);
    loading.showError(this.table.tellsReason ? failure : translate(readFailureKey(failure)));
  }

  private buttonsOf(record: T | undefined): FootButton[] {
    if (!record || this.isStale()) return [];
    const due = (this.table.actions ?? []).filter(({ when }) => !when || when(record));
    return due.map((action) => ({
      label: action.label,
      ask: false,
      handler: () => void this.act({ question: this.questionOf(action), ...action }, record),
    }));
  }

  private questionOf({ label, atOnce }: RecordAction<T>): string | undefined {
    return atOnce ? undefined : `${this.services.translate(label)}?`;
  }
}
