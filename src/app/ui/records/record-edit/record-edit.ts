import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { OdooProvider } from '@core/server/odoo.provider';
import { isSaved, resultOf } from '@core/server/results';
import type { IdNamePair } from '@core/server/types';
import type { UsersService } from '@core/session/users.service';
import { ArrayTool } from '@core/tools/array-tool';
import { Newest } from '@core/tools/newest';
import { OdooTool } from '@core/tools/odoo-tool';
import type { Translate } from '@ui/basics/filters/translate';
import { type EditTable, everyName, type Lookup } from './edit-table';
import { type FormRecord, isFilled, toForm, toServer } from './form-values';

/**
 * The steps of every form: read the record or the server's defaults, fetch the choices, check, and save what changed.
 * Nothing typed is lost: coming back reads anew only while nothing was changed.
 */
export class RecordEdit {
  /** 0 for a new record. */
  readonly id = signal(0);
  readonly data = signal<FormRecord | undefined>(undefined);
  /** The names to choose from, by field; missing while they are on their way. */
  readonly choices = signal<Readonly<Record<string, readonly IdNamePair[]>>>({});
  /** A save was refused: every empty field that must be filled shows its hint. */
  readonly frm_error = signal(false);
  readonly isSaving = signal(false);
  /** Something that the form needs didn't come; opening it again asks for it. */
  readonly hasFailed = signal(false);
  readonly missing = computed(() => (this.frm_error() ? this.emptyFields() : []));

  private before?: FormRecord;
  private readonly changed = new Set<string>();
  private readonly reads = new Newest();

  constructor(
    private readonly table: EditTable,
    private readonly odoo: Pick<OdooProvider, 'call' | 'objectSave' | 'objectupdate' | 'getContext'>,
    private readonly users: Pick<UsersService, 'getUser'>,
    private readonly loading: Pick<LoadingService, 'show' | 'hide' | 'showError'>,
    private readonly translate: Translate,
  ) {}

  /** Fills the form, unless the user has begun to and nothing is missing. */
  async open(id: number): Promise<void> {
    if (this.changed.size && !this.hasFailed()) return;
    const isNewest = this.reads.start();
    this.id.set(id);
    this.hasFailed.set(false);
    if (!this.changed.size) this.data.set(id ? undefined : {});
    this.loading.show();
    try {
      const record = await (id ? this.read(id) : this.table.defaults());
      if (!isNewest()) return;
      this.fill(record);
      void this.fetchChoices(isNewest);
    } catch (failure) {
      if (!isNewest()) return;
      this.hasFailed.set(true);
      this.endWaiting();
      this.loading.showError(id ? this.translate('COMUN_LOADING_DATA_ERROR') : failure);
    } finally {
      this.loading.hide();
    }
  }

  /** Takes what the user typed or chose. */
  change(field: string, value: unknown): void {
    this.changed.add(field);
    this.data.update((data) => ({ ...data, [field]: value }));
  }

  /** Saves once, however often it is asked to; gives the record's id when the server has taken it. */
  async save(): Promise<number | undefined> {
    const form = this.data();
    if (!form || this.isSaving()) return undefined;
    this.frm_error.set(!this.table.required.every((field) => isFilled(form[field])));
    if (this.frm_error()) return undefined;
    this.isSaving.set(true);
    this.loading.show('COMUN_LOADING_SAVE');
    try {
      const answer = await this.send(toServer(form, this.table));
      if (!isSaved(answer)) throw undefined;
      this.changed.clear();
      this.loading.hide();
      return this.id() || (resultOf(answer) as number);
    } catch (failure) {
      this.loading.showError(failure);
      return undefined;
    } finally {
      this.isSaving.set(false);
    }
  }

  private async read(id: number): Promise<FormRecord> {
    const [record] = await this.odoo.call<FormRecord[]>(this.table.model, 'read', [[id], this.table.fields]);
    if (!record) throw new Error('The record is gone.');
    return record;
  }

  /** What the user typed before the record came stays. */
  private fill(record: FormRecord): void {
    const form = toForm(record, this.table);
    const typed = Object.entries(this.data() ?? {}).filter(([field]) => this.changed.has(field));
    this.data.set({ ...form, ...Object.fromEntries(typed) });
    // Texts are compared as the form shows them, all else as the server gave it.
    const texts = (this.table.texts ?? []).map((field) => [field, form[field]]);
    this.before = this.id() ? { ...record, ...Object.fromEntries(texts) } : undefined;
  }

  private send(record: FormRecord): Promise<unknown> {
    const { model } = this.table;
    if (!this.id()) return this.odoo.objectSave(model, OdooTool.savePreparateData(record));
    return this.odoo.objectupdate(model, this.id(), OdooTool.updatePreparateData(this.before, record));
  }

  private async fetchChoices(isNewest: () => boolean): Promise<void> {
    const lookups = Object.entries(this.table.lookups);
    const fieldsOf = (needsUser: boolean) =>
      lookups.filter(([, lookup]) => !!lookup.needsUser === needsUser).map(([field]) => field);
    const fetching = [
      ...fieldsOf(false).map((field) => this.fetchNames(field, 0, isNewest)),
      this.fetchForUser(fieldsOf(true), isNewest),
    ];
    try {
      await Promise.all(fetching);
    } catch (failure) {
      if (!isNewest()) return;
      this.hasFailed.set(true);
      this.loading.showError(failure);
      await Promise.allSettled(fetching);
    }
    if (isNewest()) this.endWaiting();
  }

  private async fetchForUser(fields: readonly string[], isNewest: () => boolean): Promise<void> {
    if (!fields.length) return;
    const { company_id = 0 } = await this.users.getUser();
    await Promise.allSettled(fields.map((field) => this.fetchNames(field, company_id, isNewest)));
  }

  private async fetchNames(field: string, company: number, isNewest: () => boolean): Promise<void> {
    const lookup = this.table.lookups[field]!;
    const { model, kwargs, multiple } = lookup;
    const search = kwargs ? kwargs({ uid: this.odoo.getContext().uid ?? 0, company }) : everyName();
    const names = (await this.odoo.call<IdNamePair[]>(model, 'name_search', [], search)) ?? [];
    if (!isNewest()) return;
    this.takeChoices(field, lookup, names);
    if (multiple) void this.nameOthers(field, model, names, isNewest);
  }

  /** A field whose names didn't come has nothing to choose; it waits no longer. */
  private endWaiting(): void {
    const none = Object.fromEntries(Object.keys(this.table.lookups).map((field) => [field, []]));
    this.choices.update((choices) => ({ ...none, ...choices }));
  }

  /** A default comes as a bare id; one that the list lacks is left to the server. */
  private takeChoices(field: string, { multiple }: Lookup, names: IdNamePair[]): void {
    this.choices.update((choices) => ({ ...choices, [field]: names }));
    const value = this.data()?.[field];
    if (multiple || typeof value !== 'number' || value <= 0) return;
    this.data.update((data) => ({ ...data, [field]: ArrayTool.getItemByAttId0(names, value) }));
  }

  /** The field may hold records that its list lacks: with their names they are seen, and can be taken out. */
  private async nameOthers(field: string, model: string, names: IdNamePair[], isNewest: () => boolean): Promise<void> {
    const listed = new Set(names.map(([id]) => id));
    const others = ((this.data()?.[field] || []) as unknown[]).filter(
      (id) => typeof id === 'number' && !listed.has(id),
    );
    if (!others.length) return;
    const named = await this.odoo.call<IdNamePair[]>(model, 'name_get', [others]).catch(() => []);
    if (isNewest()) this.choices.update((choices) => ({ ...choices, [field]: [...named, ...names] }));
  }

  private emptyFields(): string[] {
    const form = this.data() ?? {};
    const hinted = [...this.table.required, ...(this.table.recommended ?? [])];
    return hinted.filter((field) => !isFilled(form[field]));
  }
}
