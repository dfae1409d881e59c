import { computed, signal } from '@angular/core';
import type { Translate } from '@core/i18n/inject-translate';
import type { Change } from '@core/server/changes';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import { readRecord } from '@data/erp/read-records';
import type { Action, ActionRunner, ActionTarget } from '@ui/basics/actions/action-runner';
import { type RecordScreen, ShownRecord } from './shown-record';
import type { RecordAction, ViewTable } from './view-table';
import type { FootButton } from './view-toolbar.component';

/** What a view needs of the app. */
export interface ViewServices extends RecordScreen {
  odoo: Pick<OdooProvider, 'call'>;
  runner: ActionRunner;
  translate: Translate;
}

/** What every record view does beside showing its record: it has tabs, and runs actions. */
export class RecordView<T extends RecordRow> extends ShownRecord<T, ViewTable<T>> implements ActionTarget<T> {
  /** The label of the chosen tab; it is the first until one is chosen. */
  readonly tab = signal<string | undefined>(undefined);
  /** The record is known as it is now: no step runs on it, and it has been read since the last one. */
  readonly isSettled = computed(
    () => !this.isLoading() && !this.failed() && this.services.runner.on(this.id()).every(({ apart }) => apart),
  );
  readonly foot_buttons = computed(() => this.buttonsOf(this.data()));

  constructor(
    tableOf: () => ViewTable<T>,
    private readonly services: ViewServices,
  ) {
    super(tableOf, services);
  }

  /** An action brings its record up to date itself. */
  override hears(change: Change): boolean {
    return super.hears(change) && !this.services.runner.on(this.id()).length;
  }

  override updateData(id = this.id()): Promise<void> {
    return this.table.quiet ? this.reload(id) : super.updateData(id);
  }

  /** Runs an action on the record that is shown, unless the pager has left that one. */
  async act(action: Action<T>, record = this.data()): Promise<boolean> {
    return !!record && this.isAskedFor(record) && this.services.runner.run(action, record, this);
  }

  isAskedFor({ id }: RecordRow): boolean {
    return id === this.id();
  }

  patch({ id }: RecordRow, values: Partial<T>): void {
    this.data.update((data) => (data?.id === id ? { ...data, ...values } : data));
  }

  protected override read(id: number): Promise<T | null | undefined> {
    const { model, fields, read } = this.table;
    return read ? read(id) : readRecord<T>(this.services.odoo, model, id, fields);
  }

  private buttonsOf(record: T | undefined): FootButton[] {
    if (!record || this.isStale()) return [];
    const due = (this.table.actions ?? []).filter(({ when }) => !when || when(record));
    const isSettled = this.isSettled();
    return due.map((action) => ({
      label: action.label,
      ask: false,
      disabled: !action.apart && !isSettled,
      handler: () => void this.act(this.asking(action), record),
    }));
  }

  private asking(action: RecordAction<T>): Action<T> {
    const { label, atOnce, question } = action;
    return atOnce || question ? action : { asks: () => `${this.services.translate(label)}?`, ...action };
  }
}
