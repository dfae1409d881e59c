import { Directive, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { isStepOn, ownPath } from '@core/navigation/directions';
import { NavigatorService } from '@core/navigation/navigator.service';
import { injectOpeningState, type OpeningState } from '@core/navigation/showing';
import { injectTranslate } from '@core/i18n/inject-translate';
import { type FormState, injectFormServices } from '@ui/forms/form/form-state';
import type { EditTable } from './edit-table';
import { InterruptedForms } from './interrupted-forms';
import { RecordEdit } from './record-edit';

/**
 * A screen that creates a record, or edits the one of its address. A subclass gives the table, and shows
 * `<record-edit [page]="this">`.
 */
@Directive()
export abstract class RecordEditPage<T> {
  private readonly services = injectFormServices();
  protected readonly odoo = this.services.odoo;
  protected readonly loading = this.services.loading;
  protected readonly router = inject(Router);
  protected readonly navigator = inject(NavigatorService);
  protected readonly translate = injectTranslate();
  private readonly openingState = injectOpeningState();
  private readonly interrupted = inject(InterruptedForms);
  private readonly path = ownPath(this.router);

  protected abstract readonly table: EditTable<T>;

  /** From the address; a new record has none, or 0. */
  readonly id = input<string>();

  protected readonly state = signal<OpeningState>({});

  private made?: RecordEdit<T>;

  /** Made at its first use: a base class is built before its subclass has a table. */
  get edit(): RecordEdit<T> {
    return (this.made ??= new RecordEdit(this.table, {
      ...this.services,
      translate: this.translate,
      predecessor: () => this.interrupted.takeFor(this.purpose(), this.edit),
    }));
  }

  protected get form(): FormState<T> {
    return this.edit.form;
  }

  protected get uid(): number {
    return this.odoo.getContext().uid ?? 0;
  }

  /** What was typed stays, unless the form is opened for something else than before. */
  ionViewWillEnter(): void {
    const id = Number.parseInt(this.id() ?? '0', 10) || 0;
    const opened = this.openingState() ?? this.state();
    const isOther = JSON.stringify(opened) !== JSON.stringify(this.state());
    this.state.set(opened);
    this.interrupted.forget(this.edit);
    void (isOther ? this.edit.open(id) : this.edit.comeBack(id));
  }

  ionViewWillLeave(): void {
    const isInterrupted = isStepOn(this.router.lastSuccessfulNavigation()) && this.form.isChanged();
    if (isInterrupted) this.interrupted.keep(this.purpose(), this.edit);
  }

  async onClickSave(): Promise<void> {
    const isStillHere = this.navigator.here();
    const id = await this.edit.save();
    if (id === undefined || !isStillHere()) return;
    if (!this.table.leave) return this.navigator.onClick_BeforePage(true);
    this.navigator.removeLast();
    await this.table.leave(id);
  }

  /** What the form was opened for. */
  private purpose(): string {
    return this.path + JSON.stringify(this.state());
  }
}
