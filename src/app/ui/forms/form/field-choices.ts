import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import type { UsersService } from '@core/session/users.service';
import { Loadable } from '@core/tools/loadable';
import { isPair, withoutName } from '@data/erp/relation-commands';
import { type ChoiceSource, everyName, type FormValues } from './form-fields';

/** What a form needs of the app. */
export interface FormServices {
  odoo: Pick<OdooProvider, 'call' | 'getContext' | 'session'>;
  users: Pick<UsersService, 'getUser'>;
  loading: Pick<LoadingService, 'showError'>;
}

/** The form that the choices serve. */
interface ChoosingForm {
  values(): FormValues;
  /** Gives the held records of a field their names. */
  name(field: string, names: readonly IdNamePair[]): void;
  preselect(field: string, choices: readonly IdNamePair[]): void;
  /** A save waits for this. */
  waitFor(work: Promise<void>): void;
}

type Source = ChoiceSource<FormValues>;

/** One field's choices, for the values that the fields it follows had. */
interface ChoiceList {
  names: Loadable<readonly IdNamePair[]>;
  followed: string;
}

const isSilent = ({ silent, needsUser }: Source) => !!(silent || needsUser);

/** The choices of a form's fields: read once, and again when a field changes that they follow. */
export class FieldChoices {
  private readonly lists = signal<Readonly<Record<string, ChoiceList>>>({});
  /** Choices didn't come whose failure is told. */
  readonly failed = computed(() =>
    Object.entries(this.lists())
      .filter(([field, { names }]) => names.state() === 'failed' && !isSilent(this.sources[field]!))
      .map(([, { names }]) => names),
  );

  private readonly naming = new Set<string>();
  private company?: Promise<number>;
  private hasTold = false;

  constructor(
    private readonly sources: Readonly<Record<string, Source>>,
    private readonly services: FormServices,
    private readonly form: ChoosingForm,
  ) {}

  /** Undefined while they are on their way. */
  of(field: string): readonly IdNamePair[] | undefined {
    const names = this.lists()[field]?.names;
    return names?.state() === 'loading' ? undefined : (names?.value() ?? []);
  }

  /** Reads those that are due after the form's values have changed. */
  update(): void {
    for (const [field, source] of Object.entries(this.sources)) {
      if (!source.model && !source.choices) continue;
      const followed = JSON.stringify(
        source.follows?.map((other) => withoutName(this.form.values()[other]) || 0) ?? [],
      );
      if (this.lists()[field]?.followed === followed) this.serve(field);
      else this.load(field, followed);
    }
  }

  /** Reads all again, behind those that are there. */
  renew(): void {
    for (const { names } of Object.values(this.lists())) void names.renew();
  }

  /** Asks again for those that failed, or for one field's. */
  retry(only?: string): void {
    for (const [field, { names, followed }] of Object.entries(this.lists())) {
      if (names.state() === 'failed' && (!only || field === only)) this.load(field, followed);
    }
  }

  /** Asks once more, and silently, for those from which an empty field takes its value. */
  retryPreselecting(): void {
    for (const [field, { names, followed }] of Object.entries(this.lists())) {
      if (names.state() === 'failed' && this.sources[field]!.preselect) this.load(field, followed, true);
    }
  }

  forget(): void {
    this.lists.set({});
  }

  private load(field: string, followed: string, silently = false): void {
    const source = this.sources[field]!;
    const list: ChoiceList = { names: new Loadable(), followed };
    this.hasTold = false;
    this.lists.update((lists) => ({ ...lists, [field]: list }));
    const loading = list.names
      .load(() => this.read(source))
      .then(() => {
        if (this.lists()[field] !== list) return;
        if (list.names.state() === 'failed' && !silently && !isSilent(source)) this.tell(list.names.failure());
        this.serve(field);
      });
    if (source.preselect) this.form.waitFor(loading);
  }

  private async read({ model, search, choices, needsUser }: Source): Promise<readonly IdNamePair[]> {
    const { odoo } = this.services;
    const company = needsUser ? await this.askCompany() : 0;
    const asker = { uid: odoo.getContext().uid ?? 0, company, values: this.form.values() };
    if (choices) return choices(asker);
    // The search in the sheet runs on the phone: it must have them all.
    return odoo.call<IdNamePair[]>(model!, 'name_search', [], { limit: 0, ...(search?.(asker) ?? everyName()) });
  }

  /** Fields that ask together share one answer. */
  private askCompany(): Promise<number> {
    return (this.company ??= this.services.users
      .getUser()
      .then(({ company_id = 0 }) => company_id)
      .finally(() => (this.company = undefined)));
  }

  /** When the line is cut all fail at once: one dialog says it. */
  private tell(failure: unknown): void {
    if (!this.hasTold) this.services.loading.showError(failure);
    this.hasTold = true;
  }

  private serve(field: string): void {
    const choices = this.of(field);
    if (choices) {
      this.form.preselect(field, choices);
      if (this.unnamed(field).length) this.form.name(field, choices);
    }
    // A silent list may be late without anybody knowing: the names don't wait for it.
    if (choices || this.sources[field]!.silent) this.nameOthers(field);
  }

  /** The field may hold records that its choices lack: with their names they are seen, and can be taken out. */
  private nameOthers(field: string): void {
    const { model } = this.sources[field]!;
    const ids = this.unnamed(field);
    const asked = `${field} ${String(ids)}`;
    if (!model || !ids.length || this.naming.has(asked)) return;
    this.naming.add(asked);
    const named = this.services.odoo.call<IdNamePair[]>(model, 'name_get', [ids]).then((names) => {
      this.naming.delete(asked);
      this.form.name(field, names);
    });
    this.form.waitFor(named);
  }

  private unnamed(field: string): number[] {
    const held = this.form.values()[field];
    const pairs: unknown[] = isPair(held) || !Array.isArray(held) ? [held] : held;
    return pairs.filter(isPair).flatMap(([id, name]) => (name ? [] : [id]));
  }
}
