import { Directive, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { injectTranslate } from '@core/i18n/inject-translate';
import { injectKeeping } from '@core/navigation/kept-forms';
import { NavigatorService } from '@core/navigation/navigator.service';
import { injectOpeningState, type OpeningState } from '@core/navigation/showing';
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
  private readonly openingState = injectOpeningState();
  private readonly takeKept = injectKeeping<RecordEdit<T>>(() => this.awaited ?? this.edit);
  private readonly confirm = inject(ConfirmService);
  private readonly changes = inject(Changes);

  protected abstract readonly table: EditTable<T>;

  /** From the address; a new record has none, or 0. */
  readonly id = input<string>();

  protected readonly state = signal<OpeningState>({});

  private made?: RecordEdit<T>;
  /** An earlier form for the same thing, whose save is under way. */
  private awaited?: RecordEdit<T>;

  /** Made at its first use: a base class is built before its subclass has a table. */
  get edit(): RecordEdit<T> {
    return (this.made ??= new RecordEdit(this.table, {
      ...this.services,
      translate: this.translate,
      ask: (question) => this.confirm.ask(this.translate(question), { agree: 'COMUN_BTN_SAVE' }),
      tell: (model, id) => this.changes.tell(model, id),
    }));
  }

  protected get form(): FormState<T> {
    return this.edit.form;
  }

  protected get uid(): number {
    return this.odoo.getContext().uid ?? 0;
  }

  /** What was typed stays, but a new record begins anew at each opening. */
  ionViewWillEnter(): void {
    const id = Number.parseInt(this.id() ?? '0', 10) || 0;
    const opened = this.openingState();
    if (opened) this.state.set(opened);
    const kept = this.takeKept(!!id);
    if (kept) void this.goOnFrom(kept);
    else if (opened) void (id ? this.edit.comeBack(id) : this.edit.open(0));
    else void this.comeBack();
  }

  async onClickSave(): Promise<void> {
    const isStillHere = this.navigator.here();
    const id = await this.edit.save(isStillHere);
    if (id === undefined || !isStillHere()) return;
    if (!this.table.leave) return this.navigator.onClick_BeforePage(true);
    this.navigator.removeLast();
    await this.table.leave(id);
  }

  /** The page of that form has ended meanwhile. */
  private async goOnFrom(kept: RecordEdit<T>): Promise<void> {
    const isStillHere = this.navigator.here();
    this.awaited = kept;
    await kept.settled();
    if (!isStillHere()) return;
    this.awaited = undefined;
    if (kept.isSaved()) return this.navigator.onClick_BeforePage();
    void this.edit.open(kept.id(), kept);
    this.tell(kept);
  }

  private async comeBack(): Promise<void> {
    if (this.edit.isSaved()) return this.navigator.onClick_BeforePage();
    this.tell(this.edit);
    await this.edit.comeBack();
  }

  /** A save that has failed behind another screen. */
  private tell(edit: RecordEdit<T>): void {
    if (edit.missed) this.loading.showError(edit.missed.failure);
    edit.missed = undefined;
  }
}
