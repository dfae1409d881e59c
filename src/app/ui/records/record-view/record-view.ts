import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import { Newest } from '@core/tools/newest';
import type { Translate } from '@ui/basics/filters/translate';
import type { FootButton } from './view-toolbar.component';
import type { RecordAction, RelatedRead, ViewTable } from './view-table';

/**
 * The steps of every record view: read the record with what belongs to it, step through the ids of the list that
 * opened it, run its actions. Only the newest read counts, and an action keeps the record on which it was tapped.
 */
export class RecordView<T extends RecordRow> {
  /** The record that is asked for. */
  readonly id = signal(0);
  /** The ids that the pager steps through. */
  readonly pages = signal<readonly number[]>([]);
  /** The record that has arrived. */
  readonly data = signal<T | undefined>(undefined);
  readonly isLoading = signal(false);
  /** What is shown isn't what was asked for. */
  readonly isStale = computed(() => !!this.data() && this.data()!.id !== this.id());
  readonly foot_buttons = computed(() => this.buttonsOf(this.data()));

  private readonly reads = new Newest();
  private isActing = false;

  constructor(
    private readonly table: ViewTable<T>,
    private readonly odoo: Pick<OdooProvider, 'call'>,
    private readonly loading: Pick<LoadingService, 'show' | 'hide' | 'showError'>,
    private readonly translate: Translate,
  ) {}

  open(id: number, pages: readonly number[] = []): Promise<void> {
    this.pages.set(pages);
    return this.updateData(id);
  }

  /** Reads the record anew, or another one. */
  async updateData(id = this.id()): Promise<void> {
    const isNewest = this.reads.start();
    this.id.set(id);
    this.isLoading.set(true);
    this.loading.show();
    const record = await this.read(id);
    this.loading.hide();
    if (!isNewest()) return;
    this.isLoading.set(false);
    if (record) this.show(record, isNewest);
    else this.fail();
  }

  private show(record: T, isNewest: () => boolean): void {
    this.data.set(record);
    for (const related of this.table.related ?? []) if (!related.wait) void this.complete(record, related, isNewest);
  }

  /** The record with what it waits for, or nothing when the server gives none. */
  private async read(id: number): Promise<T | undefined> {
    const { model, fields, related = [] } = this.table;
    try {
      const [record] = await this.odoo.call<T[]>(model, 'read', [[id], fields]);
      if (!record) return undefined;
      const parts = related.filter(({ wait }) => wait).map((part) => this.readRelated(record, part));
      return Object.assign({}, record, ...(await Promise.all(parts))) as T;
    } catch {
      return undefined;
    }
  }

  private async readRelated(record: T, { into, model, ids, fields, failure }: RelatedRead<T>): Promise<Partial<T>> {
    try {
      return { [into]: await this.odoo.call(model, 'read', [ids(record), fields]) } as Partial<T>;
    } catch (error) {
      if (failure === 'blank') throw error;
      return { [into]: [] } as unknown as Partial<T>;
    }
  }

  private async complete(record: T, related: RelatedRead<T>, isNewest: () => boolean): Promise<void> {
    const part = await this.readRelated(record, related).catch(() => undefined);
    if (!isNewest()) return;
    if (part) this.data.update((data) => data && { ...data, ...part });
    else {
      this.data.set(undefined);
      this.fail();
    }
  }

  /** The record shown before stays, and the pager returns to it. */
  private fail(): void {
    this.id.update((id) => this.data()?.id ?? id);
    this.loading.showError(this.translate('COMUN_LOADING_DATA_ERROR'));
  }

  private buttonsOf(record: T | undefined): FootButton[] {
    if (!record || this.isStale()) return [];
    const due = (this.table.actions ?? []).filter(({ when }) => !when || when(record));
    return due.map((action) => ({
      label: action.label,
      ask: !action.atOnce,
      handler: () => void this.act(action, record),
    }));
  }

  private async act(action: RecordAction<T>, record: T): Promise<void> {
    if (this.isActing) return;
    this.isActing = true;
    this.loading.show();
    try {
      await action.run(record);
      this.loading.hide();
      if (!action.changesNothing) await this.updateData();
    } catch (failure) {
      this.loading.showError(failure);
    } finally {
      this.isActing = false;
    }
  }
}
