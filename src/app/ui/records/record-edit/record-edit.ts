import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import { HttpFailure } from '@core/server/failures';
import { readFailureKey } from '@core/server/failure-words';
import type { OdooProvider } from '@core/server/odoo.provider';
import { isSaved } from '@core/server/results';
import { Newest } from '@core/tools/newest';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { readRecord } from '@data/erp/read-records';
import type { Translate } from '@core/i18n/inject-translate';
import type { FormServices } from '@ui/forms/form/field-choices';
import { FormState } from '@ui/forms/form/form-state';
import type { EditTable } from './edit-table';

/** What a record's form needs of the app. */
export interface EditServices<T> extends FormServices {
  odoo: Pick<OdooProvider, 'call' | 'objectSave' | 'objectupdate' | 'getContext'>;
  loading: Pick<LoadingService, 'during' | 'showError'>;
  translate: Translate;
  /** An earlier form for the same thing, which ended while another screen lay over it. */
  predecessor?: () => RecordEdit<T> | undefined;
}

/** The fate of a record in its form: it is read, or starts from the server's defaults, and is saved once. */
export class RecordEdit<T> {
  readonly form: FormState<T>;
  /** 0 for a new record. */
  readonly id = signal(0);
  /** The record or the defaults didn't come, and why. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);

  private readonly saving = new OneAtATime();
  /** What the form shows is saved. Sent again, it would make a second record, or its lines twice. */
  private readonly isSpent = signal(false);
  readonly isSaving = this.saving.busy;
  readonly canSave = computed(
    () =>
      !!this.form.values() &&
      !this.isSaving() &&
      !this.isSpent() &&
      (!this.table.savesOnlyComplete || this.form.isComplete()),
  );

  private readonly reads = new Newest();
  private readonly openings = new Newest();
  private isSameOpening = this.openings.start();

  constructor(
    readonly table: EditTable<T>,
    private readonly services: EditServices<T>,
  ) {
    this.form = new FormState(table.form, services);
  }

  /** Begins anew with a record, or with 0 for a new one. */
  open(id: number): Promise<void> {
    this.isSameOpening = this.openings.start();
    this.id.set(id);
    this.isSpent.set(false);
    this.form.clear();
    this.form.choices.forget();
    return this.load();
  }

  /** The screen is shown again: a form in which something was changed is left alone. */
  async comeBack(id = this.id()): Promise<void> {
    if (this.isSpent() || !(this.form.isChanged() || this.isSaving())) await this.open(id);
  }

  /** Reads the record or the defaults; what the user has changed stays. */
  async load(): Promise<void> {
    const { loading, translate } = this.services;
    const isNewest = this.reads.start();
    const reading = this.read();
    this.failed.set(undefined);
    if (!reading) return;
    if (!this.id() && this.table.defaults && !this.form.values()) this.form.show({});
    try {
      const record = await loading.during(Promise.resolve(reading));
      if (!record) throw new Error('The record is gone.');
      if (isNewest()) this.fill(record);
    } catch (failure) {
      if (!isNewest()) return;
      this.failed.set({ failure });
      loading.showError(this.id() ? translate(readFailureKey(failure)) : failure);
    }
  }

  /**
   * Saves once, however often it is asked to. Gives the record's id when the server has taken it; a screen that stays
   * then calls `open` with it. A save leaves a form alone that was opened for something else meanwhile.
   */
  async save(): Promise<number | undefined> {
    const { savingText = 'COMUN_LOADING_SAVE' } = this.table;
    const { loading } = this.services;
    return this.canSave() ? this.saving.run(() => loading.during(this.checkAndSend(), savingText)) : undefined;
  }

  private read(): object | undefined {
    const { model, form, fields = Object.keys(form), read, defaults } = this.table;
    if (!this.id()) return defaults ? defaults() : Promise.resolve(undefined);
    return read ? read(this.id()) : readRecord(this.services.odoo, model, this.id(), fields);
  }

  private fill(record: object): void {
    this.form.fill(record);
    const earlier = this.services.predecessor?.();
    if (earlier && !earlier.isSpent() && !earlier.isSaving()) this.form.takeOver(earlier.form);
  }

  private async checkAndSend(): Promise<number | undefined> {
    const { loading, translate } = this.services;
    const { incompleteText, refusedText } = this.table;
    const { isSameOpening } = this;
    try {
      const isSound = await this.form.check();
      if (!isSameOpening()) throw new Error('The values were gone before the line let them out.');
      if (!isSound) {
        if (incompleteText) loading.showError(translate(incompleteText));
        return undefined;
      }
      const answer = await this.send();
      if (!isSaved(answer)) throw refusedText && translate(refusedText);
      if (!isSameOpening()) return undefined;
      this.isSpent.set(true);
      return this.id() || (typeof answer === 'number' ? answer : 0);
    } catch (failure) {
      if (!(failure instanceof HttpFailure)) this.form.refused();
      loading.showError(failure);
      return undefined;
    }
  }

  private send(): Promise<unknown> {
    const { model, writesAll, toSave, save } = this.table;
    const { form } = this;
    const id = this.id();
    const own = id ? { id, ...(writesAll ? form.allValues() : form.changedValues()) } : form.allValues();
    const values = toSave ? toSave(own, form.values()!, id) : own;
    if (save) return save(values, id);
    return id ? this.services.odoo.objectupdate(model, id, values) : this.services.odoo.objectSave(model, values);
  }
}
