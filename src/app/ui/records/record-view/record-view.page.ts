import { Directive, inject, signal } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import type { OpeningState } from '@core/navigation/page-life';
import { ownScope } from '@core/navigation/scope';
import { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import { isOffered } from '../rights';
import { RecordView } from './record-view';
import { ShownRecordPage } from './shown-record.page';
import type { ViewTable } from './view-table';

/**
 * A screen that shows a record of the ERP. A subclass gives the table, and shows `<record-view [page]="this">` with its
 * tabs. Each return reads the record again.
 */
@Directive()
export abstract class RecordViewPage<T extends RecordRow> extends ShownRecordPage<T> {
  protected readonly odoo = inject(OdooProvider);
  protected readonly translate = injectTranslate();
  private readonly scope = ownScope(this.router);

  protected abstract readonly table: ViewTable<T>;

  readonly view = new RecordView<T>(() => this.table);
  readonly canEdit = signal(false);

  protected get uid(): number {
    return this.odoo.getContext().uid ?? 0;
  }

  /** The form is opened for the same as the view. */
  onClickEdit(): void {
    const record = this.view.data();
    if (record) void this.router.navigateByUrl(this.table.editAddress! + record.id + this.scope);
  }

  protected override enter(opened?: OpeningState): void {
    void isOffered(this.table.editAddress, this.table.mayEdit).then((may) => this.canEdit.set(may));
    super.enter(opened);
  }
}
