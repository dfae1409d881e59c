import { Directive, ElementRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { injectTranslate } from '@core/i18n/inject-translate';
import { keepAsLeft, onChange, onShowing } from '@core/navigation/page-life';
import { ownScope, type Scope, withScope } from '@core/navigation/scope';
import type { Change } from '@core/server/changes';
import { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { type Action, injectActionRunner } from '@ui/basics/actions/action-runner';
import { holdPlace } from '@ui/lists/hold-place';
import { isOffered } from '../rights';
import type { ListTable } from './list-table';
import { RecordList } from './record-list';

/**
 * A screen that lists a model's records, or a list inside another screen, such as one of its tabs. A subclass gives the
 * table, and shows `<record-list [page]="this">` with a card; in a tab, `<record-list-bar>` and `<record-list-body>`.
 * The list loads when it is opened, and again at each return.
 */
@Directive()
export abstract class RecordListPage<T extends RecordRow> {
  protected readonly odoo = inject(OdooProvider);
  protected readonly loading = inject(LoadingService);
  protected readonly router = inject(Router);
  protected readonly translate = injectTranslate();
  protected readonly store = inject(LocalConfigProvider);
  protected readonly runner = injectActionRunner();

  protected abstract readonly table: ListTable<T>;

  /** The list was opened for something, such as one customer, which its address names. */
  readonly isScoped = !!ownScope(this.router);
  readonly canAdd = signal(false);
  readonly canEdit = signal(false);

  private made?: RecordList<T>;

  constructor() {
    // A screen may have several lists of one model, each in a tab.
    const name = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.localName;
    const left = keepAsLeft(name, () => this.list.left());
    const held = holdPlace('.rows > *, .dragged', () => this.list.shown());
    onShowing((opened) => {
      this.showTools();
      if (!opened) return void this.list.reload();
      // Under an earlier search or filter, a counter of five would lead to one record.
      if (this.isScoped) this.list.choices.widen();
      void this.list.enter(left(), held());
    });
    // What runs on a card tells of it when it has ended.
    const isTaken = (ids: readonly number[]) => ids.length > 0 && ids.every((id) => this.runner.on(id).length);
    const isMine = ({ model }: Change) => model === this.table.model || this.table.counts?.includes(model);
    onChange(
      (change) => !!isMine(change) && !isTaken(change.ids),
      () => this.list.reload(),
    );
  }

  /** Made at its first use: a base class is built before its subclass has a table. */
  get list(): RecordList<T> {
    const { odoo, loading, store, translate } = this;
    return (this.made ??= new RecordList(this.table, { odoo, loading, store, translate }));
  }

  protected get uid(): number {
    return this.odoo.getContext().uid ?? 0;
  }

  openRecord(id: number): void {
    const pages = this.table.withoutPager ? {} : { itemsPages: this.list.idsAround(id) };
    this.openScreen(withScope(this.table.viewAddress! + id, this.handOver()), pages);
  }

  editRecord(id: number): void {
    this.openScreen(withScope(this.table.editAddress! + id, this.handOver()));
  }

  addRecord(): void {
    this.openScreen(withScope(this.table.addAddress!, this.handOver()));
  }

  protected openScreen(address: string, state?: Record<string, unknown>): void {
    void this.router.navigateByUrl(address, { state });
  }

  /** Runs a card's own action. */
  protected act(action: Action<T>, record: T): Promise<boolean> {
    return this.runner.run(action, record, this.list);
  }

  /** What the record's screens are opened for beside the record. */
  protected handOver(): Scope {
    return {};
  }

  private showTools(): void {
    const { addAddress, mayAdd, editAddress, mayEdit } = this.table;
    void isOffered(addAddress, mayAdd).then((may) => this.canAdd.set(may));
    void isOffered(editAddress, mayEdit).then((may) => this.canEdit.set(may));
  }
}
