import { Directive, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { injectTranslate } from '@core/i18n/inject-translate';
import { injectKeeping } from '@core/navigation/kept-forms';
import { NavigatorService } from '@core/navigation/navigator.service';
import { injectIsShown, onShowing, type OpeningState } from '@core/navigation/page-life';
import { Changes } from '@core/server/changes';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { type FormState, injectFormServices } from '@ui/forms/form/form-state';
import type { EditTable } from './edit-table';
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
  protected readonly isShown = injectIsShown();
  private readonly keeping = injectKeeping<RecordEdit<T>>(
    () => this.edit,
    (earlier) => this.goOnFrom(earlier),
  );
  protected readonly confirm = inject(ConfirmService);
  private readonly changes = inject(Changes);

  protected abstract readonly table: EditTable<T>;

  /** From the address; a new record has none, or 0. */
  readonly id = input<string>();

  protected readonly state = signal<OpeningState>({});

  private made?: RecordEdit<T>;
  /** What follows from a save waits until its user has read that it is done. */
  private isTelling = false;

  /** Made at its first use: a base class is built before its subclass has a table. */
  get edit(): RecordEdit<T> {
    return (this.made ??= new RecordEdit(this.table, {
      ...this.services,
      translate: this.translate,
      confirm: this.confirm,
      tell: (model, id) => this.changes.tell(model, id),
      knows: (model, id) => this.changes.knows(model, id),
    }));
  }

  protected get form(): FormState<T> {
    return this.edit.form;
  }

  protected get uid(): number {
    return this.odoo.getContext().uid ?? 0;
  }

  constructor() {
    onShowing((opened) => this.enter(opened));
  }

  async onClickSave(): Promise<void> {
    const isStillHere = this.navigator.here();
    const id = await this.edit.save(isStillHere);
    if (id === undefined) return;
    const { done, leave } = this.table;
    this.isTelling = !!done;
    if (done) await this.confirm.tell(done).catch(console.error);
    this.isTelling = false;
    if (!isStillHere()) return;
    if (leave) leave(id);
    else this.navigator.onClick_BeforePage(true);
  }

  /** A return leaves what was typed; an opening begins anew, and offers it. */
  protected enter(opened?: OpeningState): void {
    if (this.isTelling) return;
    const id = Number.parseInt(this.id() ?? '0', 10) || 0;
    if (opened) this.state.set(opened);
    this.form.keeping = this.keeping;
    if (opened && this.keeping.open()) return;
    if (opened && !this.edit.isSaving()) void this.stayWith(this.edit.open(id));
    else if (!opened && this.edit.isSaved()) this.navigator.onClick_BeforePage();
    else void this.stayWith(this.edit.comeBack());
  }

  private async stayWith(reading: Promise<void>): Promise<void> {
    await reading;
    if (this.edit.isGone() && this.isShown()) this.navigator.onClick_BeforePage();
  }

  /** The page of that form has ended, perhaps while it was being saved. */
  private async goOnFrom(kept: RecordEdit<T>): Promise<void> {
    await this.edit.goOnFrom(kept);
    if ((this.edit.isSaved() || this.edit.isGone()) && this.isShown()) this.navigator.onClick_BeforePage();
  }
}
