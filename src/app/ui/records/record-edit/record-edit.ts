import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { Translate } from '@core/i18n/inject-translate';
import type { TextKey } from '@core/i18n/text-key';
import type { KeptForm } from '@core/navigation/kept-forms';
import { isUnanswered } from '@core/server/failures';
import { readFailureKey } from '@core/server/failure-words';
import type { OdooProvider } from '@core/server/odoo.provider';
import { isSaved } from '@core/server/results';
import { Newest } from '@core/tools/newest';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { ownRecords } from '@data/erp/own-records';
import { readRecord } from '@data/erp/read-records';
import type { FormServices } from '@ui/forms/form/field-choices';
import { type FoundRecord, FormState, type SentForm } from '@ui/forms/form/form-state';
import { addedLines } from '@ui/forms/form/sent-lines';
import type { EditTable } from './edit-table';

/** What a record's form needs of the app. */
export interface EditServices extends FormServices {
  odoo: Pick<OdooProvider, 'call' | 'objectSave' | 'objectupdate' | 'getContext'>;
  loading: Pick<LoadingService, 'during' | 'showError'>;
  translate: Translate;
  /** Asks a question, given as its translation key, whose answer is to save. */
  ask(question: TextKey): Promise<boolean>;
  /** A record was saved without the server's client knowing. */
  tell(model: string, id: number): void;
}

/** The fate of a record in its form: it is read, or starts from the server's defaults, and is saved once. */
export class RecordEdit<T> implements KeptForm {
  readonly form: FormState<T>;
  /** 0 for a new record. */
  readonly id = signal(0);
  /** Something was asked for; until it comes, there is no form. */
  readonly isAwaited = signal(false);
  /** The record or the defaults didn't come, and why. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);

  /** Why the last save has failed, where its form wasn't shown any more. */
  missed?: { failure: unknown };
  /** Its unsaved changes are waiting for the record. */
  private earlier?: RecordEdit<T>;

  private readonly saving = new OneAtATime();
  private lastSave?: Promise<unknown>;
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
  /** The user's newest record when a new one was begun; undefined while it isn't known. */
  private newest?: number;
  /** What was sent by a save that got no answer: it may have gone through. */
  private lost?: SentForm;

  constructor(
    readonly table: EditTable<T>,
    private readonly services: EditServices,
  ) {
    this.form = new FormState(table.form, services);
  }

  /** Begins anew with a record, or with 0 for a new one; or goes on from an earlier form for the same thing. */
  open(id: number, earlier?: RecordEdit<T>): Promise<void> {
    this.isSameOpening = this.openings.start();
    this.earlier = earlier;
    this.missed = undefined;
    this.id.set(id);
    this.isSpent.set(false);
    this.lost = earlier?.lost;
    this.newest = earlier?.newest;
    if (!id && !earlier && this.table.defaults) void this.findNewest();
    this.form.clear();
    this.form.choices.forget();
    return this.load();
  }

  /** The screen is shown again: a form in which something was changed is left alone. */
  async comeBack(id = this.id()): Promise<void> {
    if (this.isSpent() || !(this.form.isChanged() || this.isSaving())) await this.open(id);
  }

  /** Reads the record or the defaults; what the user has changed stays. */
  async load(reading = this.read()): Promise<void> {
    const { loading } = this.services;
    const isNewest = this.reads.start();
    this.failed.set(undefined);
    this.isAwaited.set(!!reading);
    if (!reading) return;
    if (!this.id() && this.table.defaults && !this.form.values()) this.form.show({});
    try {
      const record = await loading.during(Promise.resolve(reading));
      if (!record) throw new Error('The record is gone.');
      if (isNewest()) this.fill(record);
    } catch (failure) {
      if (!isNewest()) return;
      this.failed.set({ failure });
      loading.showError(failure, this.id() ? readFailureKey(failure) : undefined);
    }
  }

  /**
   * Saves once, however often it is asked to. Gives the record's id when the server has taken it; a screen that stays
   * then calls `open` with it. A save leaves a form alone that was opened for something else meanwhile.
   */
  save(isShown = () => true): Promise<number | undefined> {
    if (!this.canSave()) return Promise.resolve(undefined);
    this.missed = undefined;
    const saving = this.saving.run(() => this.findOrSend(isShown));
    this.lastSave = saving;
    return saving;
  }

  isChanged(): boolean {
    return this.isSpent() || this.form.isChanged();
  }

  isOwed(): boolean {
    return this.isSaving() || !!this.missed;
  }

  isSaved(): boolean {
    return this.isSpent();
  }

  /** Waits for a save that is under way. */
  async settled(): Promise<void> {
    if (this.isSaving()) await this.services.loading.during(Promise.resolve(this.lastSave));
  }

  private async findOrSend(isShown: () => boolean): Promise<number | undefined> {
    if (!this.lost || (await this.isStillDue(this.lost))) return this.covered(this.checkAndSend(isShown));
    return this.isSpent() ? this.id() : undefined;
  }

  private covered<R>(work: Promise<R>): Promise<R> {
    return this.services.loading.during(work, this.table.savingText ?? 'COMUN_LOADING_SAVE');
  }

  private read(): object | undefined {
    if (this.id()) return this.readSaved(this.id());
    return this.table.defaults ? this.table.defaults() : Promise.resolve(undefined);
  }

  private readSaved(id: number): Promise<object | null | undefined> | undefined {
    const { model, form, fields = Object.keys(form), read } = this.table;
    return read ? read(id) : readRecord(this.services.odoo, model, id, fields);
  }

  private fill(record: object): void {
    this.form.fill(record);
    if (this.earlier) this.form.takeOver(this.earlier.form);
    this.earlier = undefined;
  }

  private async findNewest(): Promise<void> {
    const { isSameOpening } = this;
    const ids = await ownRecords(this.services.odoo, this.table.model, 0, 1).catch(() => undefined);
    if (ids && isSameOpening()) this.newest = ids[0] ?? 0;
  }

  /**
   * Whether there is anything to send after a save without an answer. Where that one went through, the form goes on from
   * the saved record, and is spent if nothing was changed since. Where it isn't certain, the user decides.
   */
  private async isStillDue(sent: SentForm): Promise<boolean> {
    const { ask, loading, tell } = this.services;
    const { isSameOpening } = this;
    try {
      const found = await this.covered(this.findSent(sent));
      if (!isSameOpening()) return false;
      if (!found) return !this.adds(sent) || ask('COMUN_SAVE_AGAIN');
      this.lost = undefined;
      this.id.set(found.id);
      tell(this.table.model, found.id);
      // An open line is something changed since.
      this.isSpent.set((await this.form.check()) && this.form.isAsSent(sent));
      if (this.isSpent()) return false;
      this.form.settle(sent, found);
      this.form.fill(found.record);
      return true;
    } catch (failure) {
      loading.showError(failure);
      return false;
    }
  }

  private async findSent(sent: SentForm): Promise<(FoundRecord & { id: number }) | undefined> {
    const isNew = !this.id();
    if (isNew && this.newest === undefined) return undefined;
    const { odoo } = this.services;
    for (const id of isNew ? await ownRecords(odoo, this.table.model, this.newest!, 10) : [this.id()]) {
      const record = await this.readSaved(id);
      const found = record && (await this.form.find({ ...record }, sent, isNew));
      if (found) return { ...found, id };
    }
    return undefined;
  }

  /** Sent twice, it would leave two records or lines. */
  private adds({ lines }: SentForm): boolean {
    return !this.id() || Object.values(lines).some((sent) => addedLines(sent).length);
  }

  /** All else may be repeated as it is, also where it was done. */
  private isOnce(sent: SentForm): boolean {
    return this.adds(sent) || Object.values(sent.lines).some(({ deleted }) => deleted.length);
  }

  private async checkAndSend(isShown: () => boolean): Promise<number | undefined> {
    const { loading, translate } = this.services;
    const { incompleteText, refusedText } = this.table;
    const { isSameOpening } = this;
    let sent: SentForm | undefined;
    try {
      const isSound = await this.form.check();
      if (!isSameOpening()) throw new Error('The values were gone before the line let them out.');
      if (!isSound) {
        if (incompleteText) loading.showError(translate(incompleteText));
        return undefined;
      }
      sent = this.form.sent();
      const answer = await this.send();
      if (!isSaved(answer)) throw refusedText && translate(refusedText);
      if (!isSameOpening()) return undefined;
      this.lost = undefined;
      const id = this.id() || (typeof answer === 'number' ? answer : 0);
      if (!this.form.isAsSent(sent) && this.goOnWith(id, sent)) return undefined;
      this.isSpent.set(true);
      return id;
    } catch (failure) {
      if (!isUnanswered(failure)) this.form.refused();
      else if (sent && isSameOpening() && this.isOnce(sent)) this.lost = sent;
      loading.showError(failure);
      if (!isShown()) this.missed = { failure };
      return undefined;
    }
  }

  /** What was typed while the save ran stays, over the record as it is saved now. */
  private goOnWith(id: number, sent: SentForm): boolean {
    const before = this.id();
    this.id.set(id);
    const reading = id ? this.read() : undefined;
    if (!reading) this.id.set(before);
    else {
      this.form.settle(sent);
      void this.load(reading);
    }
    return !!reading;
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
