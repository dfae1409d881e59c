import { computed, inject, signal } from '@angular/core';
import { RecordGone } from '@core/server/failures';
import { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import type { Loadable } from '@core/tools/loadable';
import { readRecord } from '@data/erp/read-records';
import { isSameRecord, withLastWrite } from '@data/same-record';
import { type Action, injectActionRunner } from '@ui/basics/actions/action-runner';
import { ShownRecord } from './shown-record';
import type { ViewTable } from './view-table';
import type { FootButton } from './view-toolbar.component';

/** What a step binds together with its record. */
interface Part<T> {
  shown: { isDue(): boolean; value(): unknown };
  read: (record: T) => Promise<unknown>;
}

/** What every record view does beside showing its record: it has tabs, and runs actions. */
export class RecordView<T extends RecordRow> extends ShownRecord<T, ViewTable<T>> {
  private readonly odoo = inject(OdooProvider);
  private readonly runner = injectActionRunner();
  private readonly parts: Part<T>[] = [];

  /** The label of the chosen tab; it is the first until one is chosen. */
  readonly tab = signal<string | undefined>(undefined);
  /** What is shown is known, and no step runs on it. Until then none is offered, neither at the foot nor in the body. */
  readonly isSettled = computed(() => {
    const record = this.data();
    const isKnown = !this.isStale() && !this.isDue() && !this.parts.some(({ shown }) => shown.isDue());
    return !!record && isKnown && this.runner.on(record.id).every(({ apart }) => apart);
  });
  readonly foot_buttons = computed(() => this.buttonsOf(this.data()));

  /** Runs an action on the record that is shown, unless the pager has left that one. */
  async act(action: Action<T>, record = this.data()): Promise<boolean> {
    const isAskedFor = () => record?.id === this.id();
    if (!record || !isAskedFor()) return false;
    const seen = this.parts.map(({ shown }) => shown.value());
    const isAsSeen = () => this.isStill(record, seen);
    return this.runner.run(action, record, { table: this.table, isAskedFor, isAsSeen });
  }

  /** The same as `related`, for what one agrees to together with the record, such as its lines. */
  agreed<V>(read: (record: T) => Promise<V>): Loadable<V> {
    const shown = this.related(read);
    this.parts.push({ shown, read });
    return shown;
  }

  protected override read(id: number): Promise<T | null | undefined> {
    const { model, fields, read } = this.table;
    return read ? read(id) : readRecord<T>(this.odoo, model, id, fields && withLastWrite(fields));
  }

  /**
   * Whether the record and its parts still are what stood there at the tap. No step waits for a part that is slow: it
   * counts as it has come meanwhile, and not at all where it hasn't.
   */
  private async isStill(record: T, atTap: readonly unknown[]): Promise<boolean> {
    const seen = this.parts.map(({ shown }, index) => atTap[index] ?? shown.value());
    const reading = this.parts.map(({ read }, index) => seen[index] && read(record));
    const [now, parts] = await Promise.all([this.read(record.id), Promise.all(reading)]);
    if (!now) throw new RecordGone();
    return isSameRecord({ ...record, parts: seen }, { ...now, parts });
  }

  private buttonsOf(record: T | undefined): FootButton[] {
    if (!record || this.isStale()) return [];
    const offered = (this.table.actions ?? []).filter(({ when }) => !when || when(record));
    return offered.map((action) => ({
      label: action.label,
      disabled: !action.apart && !this.isSettled(),
      handler: () => void this.act(action, record),
    }));
  }
}
