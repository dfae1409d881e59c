import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { Translate } from '@core/i18n/inject-translate';
import type { KeptForm } from '@core/navigation/kept-forms';
import { hasOutlived, isHeldBack, isUnanswered, RecordGone } from '@core/server/failures';
import type { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import { Newest } from '@core/tools/newest';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { readRecord } from '@data/erp/read-records';
import type { ConfirmService } from '@ui/basics/confirm/confirm.service';
import type { FormServices } from '@ui/forms/form/field-choices';
import type { FormValues } from '@ui/forms/form/form-fields';
import { FormState, type FoundRecord, type SentForm } from '@ui/forms/form/form-state';
import type { EditTable } from './edit-table';
import { lookFirst, stepsOf } from './look-first';
import { LostSave, newestOf } from './lost-save';

/** What a record's form needs of the app. */
export interface EditServices extends FormServices {
  odoo: Pick<OdooProvider, 'call' | 'objectSave' | 'objectupdate' | 'getContext' | 'session'>;
  loading: Pick<LoadingService, 'during' | 'showError'>;
  translate: Translate;
  confirm: Pick<ConfirmService, 'ask' | 'maySend'>;
  /** A record was saved without the server's client knowing. */
  tell(model: string, id: number): void;
  /** Its save was answered, or found. */
  knows(model: string, id: number): boolean;
}

const CLEARED = 'The values were gone before the line let them out.';

/** The fate of a record in its form: it is read, or starts from the server's defaults, and is saved once. */
export class RecordEdit<T> implements KeptForm {
  /** 0 for a new record. */
  readonly id = signal(0);
  /** Something was asked for; until it comes, there is no form. */
  readonly isAwaited = signal(false);
  /** The record or the defaults didn't come, and why. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);

  /** Why the last save has failed, where its form wasn't shown any more. */
  private missed?: { failure: unknown };
  /** What was typed there waits for the end of its save and for the record. */
  private earlier?: RecordEdit<T>;

  private readonly saving = new OneAtATime();
  private lastSave?: Promise<number | undefined>;
  /** What the form shows is saved. Sent again, it would make a second record, or its lines twice. */
  readonly isSaved = signal(false);
  readonly isSaving = this.saving.busy;
  readonly canSave = computed(
    () =>
      !!this.form.values() &&
      !this.isSaving() &&
      !this.isSaved() &&
      (!this.table.savesOnlyComplete || this.form.isComplete()),
  );

  private readonly reads = new Newest();
  /** The user's newest record when a new one was begun. */
  private newest?: Promise<number | undefined>;

  constructor(
    readonly table: EditTable<T>,
    private readonly services: EditServices,
    readonly form = new FormState<T>(table.form, services),
  ) {}

  /** Begins anew with a record, or with 0 for a new one. */
  open(id: number): Promise<void> {
    this.clear();
    this.id.set(id);
    const { defaults, model } = this.table;
    this.newest = !id && defaults && model ? newestOf(this.services.odoo, model) : undefined;
    return this.load();
  }

  /** Goes on from an earlier form for the same thing. Where that is saved now, so is this one. */
  async goOnFrom(left: RecordEdit<T>): Promise<void> {
    // That one may have been left before it could go on itself.
    const earlier = left.earlier ?? left;
    this.clear();
    this.earlier = earlier;
    const { isSameOpening } = this.form;
    if (earlier.isSaving()) await this.services.loading.during(Promise.resolve(earlier.lastSave));
    if (!isSameOpening()) return;
    this.id.set(earlier.id());
    this.newest = earlier.newest;
    this.isSaved.set(earlier.isSaved());
    earlier.tellMissed();
    if (!this.isSaved()) await this.load();
    // Lines that the server has by now would stand there twice.
    const isRead = !!this.id() && !this.failed() && isSameOpening();
    const { lost } = this;
    if (!isRead || !lost?.adds) return;
    // Who goes on from here, or saves, waits for it.
    const finding = this.saving.run(() => this.findLost(lost).catch(() => undefined));
    await (this.lastSave = finding.then(() => undefined));
  }

  /** The screen is shown again: a form in which something was changed is left alone, and others read behind it. */
  async comeBack(): Promise<void> {
    this.tellMissed();
    if (!this.isSaved() && (this.isChanged() || this.isSaving())) return;
    if (this.isSaved() || !this.form.values()) return this.open(this.id());
    this.form.choices.renew();
    await this.load(this.read(), true);
  }

  /** Reads the record or the defaults; what the user has changed stays. */
  async load(reading = this.read(), isBehind = false): Promise<void> {
    const { loading } = this.services;
    const isNewest = this.reads.start();
    this.failed.set(undefined);
    this.isAwaited.set(!!reading);
    if (!reading) return;
    if (!this.id() && this.table.defaults && !this.form.values()) this.form.show({});
    try {
      const record = await (isBehind ? reading : loading.during(Promise.resolve(reading)));
      if (!record) throw this.id() ? new RecordGone() : new Error('The server gave no values.');
      if (isNewest()) this.fill(record);
    } catch (failure) {
      if (!isNewest()) return;
      this.failed.set({ failure });
      // No record is awaited any more, or the form stands there without it.
      if (failure instanceof RecordGone || !this.id()) this.takeOver();
      if (this.isGone() || !(isBehind || isHeldBack(failure))) loading.showError(failure);
    }
  }

  /**
   * Saves once, however often it is asked to. Gives the record's id when the server has taken it; a screen that stays
   * then calls `open` with it. A save leaves a form alone that was opened for something else meanwhile.
   */
  save(isShown = () => true): Promise<number | undefined> {
    if (!this.canSave()) return Promise.resolve(undefined);
    this.missed = undefined;
    return (this.lastSave = this.saving.run(() => this.checkAndSend(isShown)));
  }

  /** There is nothing left to show. What was typed into a record outlasts that. */
  isGone(): boolean {
    return this.failed()?.failure instanceof RecordGone && !this.isChanged();
  }

  isChanged(): boolean {
    return this.isSaved() || this.form.isChanged() || !!this.earlier;
  }

  isOwed(): boolean {
    return this.isSaving() || !!this.missed || !!this.earlier?.isOwed();
  }

  setAside(): RecordEdit<T> {
    const aside = new RecordEdit(this.table, this.services, this.form.setAside());
    aside.id.set(this.id());
    aside.newest = this.newest;
    aside.missed = this.missed;
    aside.earlier = this.earlier;
    this.clear();
    return aside;
  }

  /** The last save that got no answer. */
  private get lost(): LostSave | undefined {
    const sent = this.form.delivery.lost.at(-1);
    return sent && new LostSave(sent, this.id(), this.newest);
  }

  private clear(): void {
    this.earlier = undefined;
    this.missed = undefined;
    this.isSaved.set(false);
    this.form.clear();
    this.form.choices.forget();
  }

  private tellMissed(): void {
    if (this.missed) this.services.loading.showError(this.missed.failure);
    this.missed = undefined;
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
    // Without names the server gives every field.
    const names = fields.length ? [...new Set([...fields, ...stepsOf(this.form.fields)])] : fields;
    return read ? read(id) : readRecord<object>(this.services.odoo, model, id, names);
  }

  private fill(record: object): void {
    this.form.fill(record);
    this.takeOver();
  }

  private takeOver(): void {
    this.form.takeOver(this.earlier?.form);
    this.earlier = undefined;
  }

  private async checkAndSend(isShown: () => boolean): Promise<number | undefined> {
    const { isSameOpening } = this.form;
    let sent: SentForm | undefined;
    try {
      if (this.lost?.isOnce && !(await this.isStillDue(this.lost))) return this.isSaved() ? this.id() : undefined;
      // What was typed during the look goes too.
      const isReady =
        (await this.isSound()) && (!this.id() || ((await this.mayReplace(isShown)) && (await this.isSound())));
      if (!isSameOpening()) throw new Error(CLEARED);
      if (!isReady) return undefined;
      sent = this.form.sent();
      const answer = await this.covered(this.form.delivery.of(saved(this.send()), sent));
      if (!isSameOpening()) return undefined;
      const id = this.id() || (typeof answer === 'number' ? answer : 0);
      return this.goOn(id, sent) ? undefined : id;
    } catch (failure) {
      const reason = sent && isSameOpening() ? await this.learnFrom(failure, sent) : failure;
      this.services.loading.showError(reason);
      if (!isShown()) this.missed = { failure: reason };
      return undefined;
    }
  }

  private async isSound(): Promise<boolean> {
    const { loading, translate } = this.services;
    const { incompleteText } = this.table;
    const { isSameOpening } = this.form;
    const isSound = await this.covered(this.form.check());
    if (!isSound && isSameOpening() && incompleteText) loading.showError(translate(incompleteText));
    return isSound;
  }

  /** Whether to save in place of what others have saved meanwhile. A user who can't be asked reads it at their return. */
  private async mayReplace(isShown: () => boolean): Promise<boolean> {
    const { confirm, odoo, translate } = this.services;
    const { model, look = (id, fields) => readRecord<object>(odoo, model, id, fields) } = this.table;
    const { isSameOpening } = this.form;
    const id = this.id();
    const read = async (fields?: string[]) => {
      const record = await (fields ? look(id, fields) : this.readSaved(id));
      if (!isSameOpening()) throw new Error(CLEARED);
      if (!record) throw new RecordGone();
      return record as FormValues;
    };
    const theirs = await this.covered(lookFirst(this.form, read, translate));
    if (!theirs.length) return true;
    const question = [translate('COMUN_CHANGED_TOO'), '', ...theirs].join('\n');
    const answers = { agree: 'COMUN_BTN_SAVE', decline: 'COMUN_BTN_NO' } as const;
    const isAgreed = isShown() && (await confirm.ask(question, answers));
    if (!isAgreed && !isShown()) throw translate('COMUN_CHANGED_SINCE');
    return isAgreed;
  }

  /**
   * Prepares the next try, and gives the reason to tell. Lines that others have deleted would have each save refused:
   * the next one goes without them.
   */
  private async learnFrom(failure: unknown, sent: SentForm): Promise<unknown> {
    const { isSameOpening } = this.form;
    const id = this.id();
    if (isUnanswered(failure) || hasOutlived(failure) || !id || !Object.keys(sent.lines).length) return failure;
    const record = await this.covered(Promise.resolve(this.readSaved(id))).catch(() => undefined);
    const gone = record && isSameOpening() ? this.form.renew(record) : [];
    return gone.length ? [this.services.translate('COMUN_LINES_GONE'), ...gone].join('\n') : failure;
  }

  /** Whether there is anything to send after a save without an answer. Where it isn't certain, the user decides. */
  private async isStillDue(lost: LostSave): Promise<boolean> {
    const { isSameOpening } = this.form;
    const isMore = await this.findLost(lost);
    if (!isSameOpening()) return false;
    return isMore ?? this.services.confirm.maySend({ isInDoubt: lost.adds });
  }

  /** Goes on from a save without an answer where the server has it. Tells whether more was typed since. */
  private async findLost(lost: LostSave): Promise<boolean | undefined> {
    const { odoo, tell, knows } = this.services;
    const { model } = this.table;
    const { isSameOpening } = this.form;
    const found = await this.covered(lost.find(this.form, { odoo, model, knows, read: (id) => this.readSaved(id) }));
    if (!found || !isSameOpening()) return undefined;
    tell(model, found.id);
    // Takes an open line along: it may be one of those that were sent.
    await this.form.check();
    this.id.set(found.id);
    return this.goOn(found.id, lost.sent, found);
  }

  /**
   * The server has what was sent. Where more was typed since, that stays, over the record as it is saved now; else the
   * form is spent.
   */
  private goOn(id: number, sent: SentForm, found?: FoundRecord): boolean {
    const reading = id && !this.form.isAsSent(sent) ? (found ?? this.readSaved(id)) : undefined;
    this.isSaved.set(!reading);
    if (!reading) return false;
    this.id.set(id);
    this.form.markSaved(sent, found);
    if (found) this.form.fill(found.record);
    else void this.load(reading);
    return true;
  }

  private send(): Promise<unknown> {
    const { model, toSave, save } = this.table;
    const { form } = this;
    const id = this.id();
    const own = id ? { id, ...form.changedValues() } : form.allValues();
    const values = toSave ? toSave(own, form.values()!, id) : own;
    // An empty write, too, would stamp the record as changed, and stop the step that somebody is about to take on it.
    if (id && Object.keys(values).length === 1) return Promise.resolve(true);
    if (save) return save(values, id);
    return id ? this.services.odoo.objectupdate(model, id, values) : this.services.odoo.objectSave(model, values);
  }
}
