import { Directive, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslateService } from '@core/i18n/translate';
import { injectOpeningState, type OpeningState } from '@core/navigation/showing';
import { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import { UsersService } from '@core/session/users.service';
import type { ListTable } from './list-table';
import { RecordList } from './record-list';

/**
 * A screen that lists a model's records. A subclass gives the table, and shows `<record-list [page]="this">` with a
 * card. The list loads when it is first shown, and again at each return and each later sign-in.
 */
@Directive()
export abstract class RecordListPage<T extends RecordRow> {
  protected readonly odoo = inject(OdooProvider);
  protected readonly loading = inject(LoadingService);
  protected readonly router = inject(Router);
  protected readonly translator = inject(TranslateService);
  private readonly openingState = injectOpeningState();

  protected abstract readonly table: ListTable<T>;

  /** What the opener handed over, such as a domain. */
  protected readonly state = signal<OpeningState>({});
  readonly canAdd = signal(false);

  private made?: RecordList<T>;
  private isShown = false;
  private isReady = false;

  constructor() {
    const userState = inject(UsersService).getUserState().pipe(takeUntilDestroyed());
    userState.subscribe((isReady) => {
      this.isReady = isReady;
      if (isReady && this.isShown) this.load(true);
    });
  }

  /** Made at its first use: a base class is built before its subclass has a table. */
  get list(): RecordList<T> {
    return (this.made ??= new RecordList(this.table, this.odoo, this.loading, (key) => this.translator.instant(key)));
  }

  protected get uid(): number {
    return this.odoo.getContext().uid ?? 0;
  }

  get settings(): ListTable<T> {
    return this.table;
  }

  ionViewWillEnter(): void {
    this.isShown = true;
    const opened = this.openingState();
    if (opened) this.state.set(opened);
    if (this.isReady) this.load(!!opened);
  }

  ionViewDidLeave(): void {
    this.isShown = false;
  }

  openRecord(id: number): void {
    void this.router.navigateByUrl(this.table.viewAddress + id, {
      state: { ...this.handOver(), itemsPages: this.list.ids() },
    });
  }

  editRecord(id: number): void {
    void this.router.navigateByUrl(this.table.editAddress! + id, { state: this.handOver() });
  }

  addRecord(): void {
    void this.router.navigateByUrl(this.table.addAddress!, { state: this.handOver() });
  }

  /** What the record's screens learn of this list beside the ids. */
  protected handOver(): Record<string, unknown> {
    return {};
  }

  private load(isNew: boolean): void {
    void this.askRights();
    void (isNew ? this.list.enter() : this.list.comeBack());
  }

  private async askRights(): Promise<void> {
    const { addAddress, mayAdd } = this.table;
    this.canAdd.set(!!addAddress && (!mayAdd || (await mayAdd())));
  }
}
