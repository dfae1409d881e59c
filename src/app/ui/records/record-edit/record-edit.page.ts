import { Directive, inject, input, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { injectOpeningState, type OpeningState } from '@core/navigation/showing';
import { NavigatorService } from '@core/navigation/navigator.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { injectTranslate } from '@ui/basics/filters/translate';
import type { EditTable } from './edit-table';
import { RecordEdit } from './record-edit';

/**
 * A screen that creates a record, or edits the one of its address. A subclass gives the table, and shows
 * `<record-edit [page]="this">` with an `<edit-field>` for each field.
 */
@Directive()
export abstract class RecordEditPage {
  protected readonly odoo = inject(OdooProvider);
  protected readonly navigator = inject(NavigatorService);
  private readonly users = inject(UsersService);
  private readonly loading = inject(LoadingService);
  private readonly translate = injectTranslate();
  private readonly openingState = injectOpeningState();

  protected abstract readonly table: EditTable;

  /** From the address; a new record has none, or 0. */
  readonly id = input<string>();

  protected readonly state = signal<OpeningState>({});

  private made?: RecordEdit;

  /** Made at its first use: a base class is built before its subclass has a table. */
  get edit(): RecordEdit {
    return (this.made ??= new RecordEdit(this.table, this.odoo, this.users, this.loading, this.translate));
  }

  get settings(): EditTable {
    return this.table;
  }

  ionViewWillEnter(): void {
    const opened = this.openingState();
    if (opened) this.state.set(opened);
    void this.edit.open(Number.parseInt(this.id() ?? '0', 10) || 0);
  }

  async onClickSave(): Promise<void> {
    const id = await this.edit.save();
    if (id) this.leave(id);
  }

  /** Where a saved record leads: back, where the screen before this one reads it anew. */
  protected leave(_id: number): void {
    this.navigator.onClick_BeforePage();
  }
}
