import { computed, inject, signal } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import { readRecord } from '@data/erp/read-records';
import { withLastWrite } from '@data/same-record';
import { type Action, injectActionRunner } from '@ui/basics/actions/action-runner';
import { ShownRecord } from './shown-record';
import type { ViewTable } from './view-table';
import type { FootButton } from './view-toolbar.component';

/** What every record view does beside showing its record: it has tabs, and runs actions. */
export class RecordView<T extends RecordRow> extends ShownRecord<T, ViewTable<T>> {
  private readonly odoo = inject(OdooProvider);
  private readonly runner = injectActionRunner();

  /** The label of the chosen tab; it is the first until one is chosen. */
  readonly tab = signal<string | undefined>(undefined);
  /** What is shown is known, and no step runs on it. Until then none is offered, neither at the foot nor in the body. */
  readonly isSettled = computed(() => {
    const record = this.data();
    return !!record && !this.isStale() && !this.isDue() && this.runner.on(record.id).every(({ apart }) => apart);
  });
  readonly foot_buttons = computed(() => this.buttonsOf(this.data()));

  /** Runs an action on the record that is shown, unless the pager has left that one. */
  async act(action: Action<T>, record = this.data()): Promise<boolean> {
    return !!record && this.isAskedFor(record) && this.runner.run(action, record, this);
  }

  isAskedFor({ id }: RecordRow): boolean {
    return id === this.id();
  }

  protected override read(id: number): Promise<T | null | undefined> {
    const { model, fields, read } = this.table;
    return read ? read(id) : readRecord<T>(this.odoo, model, id, fields && withLastWrite(fields));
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
