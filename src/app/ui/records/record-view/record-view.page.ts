import { Directive, inject, input, type OnInit, signal } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { injectTranslate } from '@core/i18n/inject-translate';
import { onChange } from '@core/navigation/on-change';
import { onReturn } from '@core/navigation/on-return';
import { type Scope, withScope } from '@core/navigation/scope';
import { injectOpeningState } from '@core/navigation/showing';
import type { Change } from '@core/server/changes';
import { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import type { Loadable } from '@core/tools/loadable';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { isOffered } from '../rights';
import { RecordView } from './record-view';
import { type Follower, Related } from './shown-record';
import type { ViewTable } from './view-table';

/**
 * A screen that shows one record. A subclass gives the table, and shows `<record-view [page]="this">` with its tabs.
 * The record is read when the screen is shown; at a return it is the one last shown, not the address's.
 */
@Directive()
export abstract class RecordViewPage<T extends RecordRow> implements OnInit {
  protected readonly odoo = inject(OdooProvider);
  protected readonly loading = inject(LoadingService);
  protected readonly router = inject(Router);
  protected readonly translate = injectTranslate();
  private readonly runner = injectActionRunner();
  private readonly openingState = injectOpeningState();

  protected abstract readonly table: ViewTable<T>;

  /** From the address. */
  readonly id = input.required<string>();

  readonly canEdit = signal(false);

  private readonly followers: Follower<T>[] = [];
  private made?: RecordView<T>;

  constructor() {
    onReturn(() => this.enter());
    const isMine = ({ model, ids }: Change) => model === this.table.model && ids.includes(this.view.id());
    onChange(
      (change) => isMine(change) && !this.runner.on(this.view.id()).length,
      () => this.view.reload(),
    );
  }

  /** Made at its first use: a base class is built before its subclass has a table. */
  get view(): RecordView<T> {
    const { odoo, loading, runner, translate } = this;
    return (this.made ??= new RecordView(this.table, { odoo, loading, runner, translate }, this.followers));
  }

  protected get uid(): number {
    return this.odoo.getContext().uid ?? 0;
  }

  /** The first read doesn't wait until the page has been drawn. */
  ngOnInit(): void {
    this.enter();
  }

  /** Reads what each showing needs. */
  protected enter(): void {
    void isOffered(this.table.editAddress, this.table.mayEdit).then((may) => this.canEdit.set(may));
    const opened = this.openingState();
    if (opened) {
      void this.view.open(Number.parseInt(this.id(), 10), opened['itemsPages'] as number[] | undefined);
    } else {
      void this.view.updateData();
    }
  }

  onClickEdit(): void {
    const record = this.view.data();
    if (record) void this.router.navigateByUrl(withScope(this.table.editAddress! + record.id, this.handOver()));
  }

  /** Something that is read after each read of the record, without holding it back. `<app-loaded>` shows it. */
  protected related<V>(read: (record: T, show: (first: V) => void) => Promise<V | null>): Loadable<V> {
    const related = new Related(read);
    this.followers.push(related);
    return related;
  }

  /** What the edit screen is opened for beside the record. */
  protected handOver(): Scope {
    return {};
  }
}
