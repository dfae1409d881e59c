import { computed, effect, inject, signal, untracked } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { injectKeeping, type Keeping, type KeptForm } from '@core/navigation/kept-forms';
import { Delivery } from '@core/server/delivery';
import { endWith } from '@core/server/failures';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair, RelationCommandList } from '@core/server/types';
import { UsersService } from '@core/session/users.service';
import { Newest } from '@core/tools/newest';
import { isPair, isSavedId, relation, serverValues } from '@data/erp/relation-commands';
import { FieldChoices, type FormServices } from './field-choices';
import { type Kind, kinds } from './field-kinds';
import type { Field, FormFields, FormValues, Held, NestedEditor, NestingForm, Rule } from './form-fields';
import { OpenQuestions } from './open-questions';
import { differs } from './same-values';
import { isSameState, type SavedIds, type SentLines } from './sent-lines';

/** What a save has sent, to be known again where its answer is lost. */
export interface SentForm {
  /** All that the form held, in its own shape. */
  held: FormValues;
  /** What was changed, in the server's forms. */
  changed: FormValues;
  lines: Readonly<Record<string, SentLines>>;
}

/** A saved record that holds what was sent. */
export interface FoundRecord {
  record: object;
  lines: Readonly<Record<string, SavedIds>>;
}

/** What has brought a value. */
export interface Turn {
  /** The fields from whose changes it followed. */
  causes: readonly string[];
  /** The user has given it since. */
  isByHand: boolean;
  /** What stood there for its user, as the server gave it; what was read last when missing. */
  over?: unknown;
}

/**
 * The values of a form, their choices and their hints. The values follow from two things: the record as the server gave
 * it, and what was changed since, which lies over every new read. It sends nothing itself.
 */
export class FormState<T = FormValues> implements KeptForm {
  readonly fields: Readonly<Record<string, Field<FormValues>>>;
  readonly choices: FieldChoices;
  readonly questions = new OpenQuestions(this);
  /** Where it is kept, its frame offers what was left unsaved. */
  keeping?: Keeping;

  /** Undefined until the form is filled. */
  private readonly read = signal<FormValues | undefined>(undefined);
  /** By the user, and what followed from that. In the form's own shape, as all below. */
  private readonly changes = signal<FormValues>({});
  /** Another one for each change of a field, also to the value that it had. */
  readonly turns = new Map<string, Turn>();
  private readonly unchanged = computed(() => {
    const read = this.read() ?? {};
    return { ...read, ...Object.fromEntries(this.names.map((name) => [name, this.kindOf(name).toForm(read[name])])) };
  });
  readonly held = computed<FormValues>(() => ({ ...this.unchanged(), ...this.changes() }));
  readonly values = computed(() => (this.read() ? (this.held() as Held<T>) : undefined));
  /** A check has failed: each field that asks for something shows its hint. */
  readonly frm_error = signal(false);
  /** How often one has failed: its frame leads to the first hint each time. */
  readonly failedChecks = signal(0);
  /** Every required field is filled. */
  readonly isComplete = computed(() => !!this.read() && !this.names.some((name) => this.lacks(name, 'required')));

  /** Of what the form holds. While it is in doubt, nobody knows which of the changes the server has. */
  delivery = new Delivery<SentForm>();
  /** All that the form held at its last save: the server may have written that anew. */
  saved: readonly FormValues[] = [];
  /** The form with which this one is saved, as a line's is with its record's. */
  record?: NestingForm;
  /** In words, what others have saved in the fields that were changed here, too. */
  readonly rivals = signal<Readonly<Record<string, string>>>({});

  private readonly names: readonly string[];
  private readonly openings = new Newest();
  /** Tells whether the form still is for the same thing: another test comes with each `clear`. */
  isSameOpening = this.openings.start();

  constructor(
    fields: FormFields<T>,
    private readonly services: FormServices,
  ) {
    this.fields = fields as never;
    this.names = Object.keys(fields);
    this.choices = new FieldChoices(this.fields, services, {
      values: this.held,
      name: (field, names) => this.name(field, names),
      preselect: (field, choices) => this.preselect(field, choices),
      waitFor: (work) => this.questions.waitFor(work),
    });
    for (const [, editor] of this.editors()) editor.belongTo?.(this);
  }

  /** Takes a record or defaults, in the server's forms, and reads the choices. What the user has changed stays. */
  fill(record: object): void {
    this.show(record);
    this.choices.update();
  }

  /** The same without the choices, for a form that waits for its defaults. */
  show(record: object): void {
    const lists = this.listChanges();
    this.read.set({ ...record });
    this.changes.update((changes) => ({ ...changes, ...this.withChanges(lists) }));
    for (const [name, editor] of this.editors()) if (!editor.isChanged()) editor.fill(this.readValue(name));
  }

  /** Goes on from the changes that an earlier form has made to the record, with what had brought them. */
  resume(record: object, changes: object, turns: Iterable<readonly [string, Turn]>): void {
    this.show(record);
    this.set(changes);
    for (const [name, turn] of turns) this.turns.set(name, turn);
  }

  /** Takes other values under what the user has given: a list that they chose stays whole. */
  layUnder(record: object): void {
    this.read.update((read) => ({ ...read, ...record }));
  }

  /** Forgets the values and all that was on its way to them. The choices stay. */
  clear(): void {
    this.isSameOpening = this.openings.start();
    this.changes.set({});
    this.turns.clear();
    this.questions.clear();
    this.delivery = new Delivery();
    this.saved = [];
    this.rivals.set({});
    this.read.set(undefined);
    this.frm_error.set(false);
    for (const [, editor] of this.editors()) editor.fill(undefined);
  }

  setAside(): FormState<T> {
    const editors = this.editors().map(([name, editor]) => [name, { ...this.fields[name], editor: editor.another() }]);
    const aside = new FormState<T>({ ...this.fields, ...Object.fromEntries(editors) } as never, this.services);
    for (const [name, editor] of this.editors()) aside.fields[name]!.editor!.takeOver(editor);
    aside.read.set(this.read());
    aside.changes.set(this.changes());
    for (const [name, turn] of this.turns) aside.turns.set(name, turn);
    aside.questions.open.set(this.questions.open());
    aside.delivery = this.delivery;
    aside.saved = this.saved;
    this.clear();
    return aside;
  }

  /** Takes what the user typed or chose, in the form's own shape, and what follows from it. */
  change(name: keyof T & string, value: unknown): void {
    const wasTouched = this.isTouched(name);
    const isOther = differs(this.held()[name], value);
    this.take({ [name]: value });
    // As from "3" to "3.", on the way to "3.5".
    if (!isOther) return;
    this.set(this.consequencesOf(name), name);
    if (wasTouched && !this.isTouched(name) && this.holdsSaved()) return this.takeBack(name);
    this.questions.follow(name);
  }

  /**
   * Changes values that are given in the server's forms; those that came `from` a field's change are saved with it.
   * Nothing follows from it but the choices.
   */
  set(values: object, from?: string): void {
    const isDue = !from || this.isChosen(from) || !this.holdsSaved();
    const own = Object.entries(values).filter(([name]) => isDue && !this.fields[name]?.editor);
    this.take(Object.fromEntries(own.map(([name, value]) => [name, this.kindOf(name).toForm(value)])), from);
    for (const [name, editor] of this.editors()) {
      if (from && name in values) editor.follow?.((values as FormValues)[name], from);
    }
  }

  /**
   * Takes what the user had changed in an earlier form of the same fields, but for what they have changed here. Where
   * there is no record under it, that form's goes along.
   */
  takeOver(earlier?: FormState<T>): void {
    if (!earlier) return;
    if (!this.read()) this.fill(earlier.read() ?? {});
    const typed = Object.entries(earlier.changes()).filter(([name]) => earlier.isTouched(name));
    for (const [name] of typed) {
      if (!(name in this.changes())) this.turns.set(name, { ...earlier.turns.get(name)!, over: earlier.seen(name) });
    }
    const lists = Object.entries(this.withChanges(earlier.listChanges())).filter(([name]) => earlier.isTouched(name));
    this.changes.update((changes) => ({ ...Object.fromEntries([...typed, ...lists]), ...changes }));
    this.choices.update();
    for (const [name, before] of earlier.editors()) {
      const editor = this.fields[name]!.editor!;
      if (before.isChanged() && !editor.isChanged()) editor.takeOver(before);
    }
    // What that form was still to be told, this one asks for.
    for (const [name, { from }] of earlier.questions.open()) this.questions.ask(name, from);
    this.delivery.lost = [...earlier.delivery.lost, ...this.delivery.lost];
    this.saved = earlier.saved;
  }

  /** Lets the next read replace what the user gave a field. */
  forgetChange(name: keyof T & string): void {
    this.changes.update(({ [name]: _, ...others }) => others);
  }

  isChanged(): boolean {
    return (
      Object.keys(this.changes()).some((name) => this.isTouched(name)) ||
      this.editors().some(([, editor]) => editor.isChanged())
    );
  }

  isSaving(): boolean {
    return this.delivery.isUnderWay();
  }

  /** The values once all that was asked has its answer; undefined where the form was cleared meanwhile. */
  async settled(): Promise<Held<T> | undefined> {
    const { isSameOpening } = this;
    while (this.questions.awaited && isSameOpening()) await this.questions.awaited;
    return isSameOpening() ? this.values() : undefined;
  }

  /**
   * Waits for the answers, and tells whether the form can be sent; else the hints show. A cleared one can't. Rejects
   * where its user has left meanwhile.
   */
  async check(): Promise<boolean> {
    const { session } = this.services.odoo;
    this.choices.retryPreselecting();
    if (!(await this.settled())) return false;
    const finished = await Promise.all(this.editors().map(([, editor]) => editor.finish()));
    endWith(session);
    const isSound = this.isSound();
    this.frm_error.set(!isSound);
    if (!isSound) this.failedChecks.update((count) => count + 1);
    return isSound && finished.every(Boolean);
  }

  /** Nothing holds the form back: what is due is filled and answered. */
  isSound(): boolean {
    return this.isComplete() && !this.questions.open().size && !this.names.some((name) => this.faultOf(name));
  }

  sent(): SentForm {
    return {
      held: this.held(),
      changed: this.changesAsRead(),
      lines: Object.fromEntries(this.editors().map(([name, editor]) => [name, editor.sent()])),
    };
  }

  /** Nothing was changed since. */
  isAsSent({ held, lines }: SentForm): boolean {
    return (
      !Object.keys(this.changedSince(held)).length &&
      this.editors().every(([name, editor]) => !editor.isOpen?.() && isSameState(lines[name]!, editor.sent()))
    );
  }

  /** The server holds what was sent: only what was changed since is unsaved now. */
  markSaved({ held, changed, lines } = this.sent(), found?: FoundRecord): void {
    this.delivery.lost = [];
    this.saved = [held];
    this.rivals.set({});
    // Nobody else can have changed a new record.
    const isNew = !this.holdsSaved();
    for (const [name, turn] of this.turns) if (isNew || name in changed) turn.over = undefined;
    this.changes.set(this.changedSince(held));
    this.read.update((read) => read && { ...read, ...changed });
    for (const [name, editor] of this.editors()) {
      if (found) editor.goOn((found.record as FormValues)[name], lines[name]!, found.lines[name]!);
      else editor.fill(undefined);
    }
  }

  /**
   * Takes the `record` as others have made it, under all that was changed, and gives the names of the lines that they
   * have deleted.
   */
  renew(record: object): string[] {
    const gone = this.editors().flatMap(([name, editor]) => editor.renew?.((record as FormValues)[name]) ?? []);
    this.fill(record);
    return gone;
  }

  /** The key of the hint that a field shows after a failed check. */
  hintOf(name: string): TextKey | undefined {
    if (!this.frm_error()) return undefined;
    return this.lacks(name, 'required') || this.lacks(name, 'recommended') ? 'FORM_ERROR_NO_FIELD' : this.faultOf(name);
  }

  holds(rule: Rule<FormValues> | undefined): boolean {
    return !!(typeof rule === 'function' ? rule(this.held()) : rule);
  }

  /** A field's value as the server gave it. */
  readValue(name: string): unknown {
    return this.read()?.[name];
  }

  /** The same, but of a changed field what its user saw there: the record may have been read again since. */
  seen(name: string): unknown {
    return this.turns.get(name)?.over ?? this.readValue(name);
  }

  /** The record as a read would give it after a save: in the server's forms, with names. */
  asRead(): FormValues {
    const valueOf = (name: string, held: unknown) =>
      this.kindOf(name)[this.isTouched(name) ? 'toServer' : 'untouched'](held, this.readValue(name));
    return Object.fromEntries(Object.entries(this.held()).map(([name, held]) => [name, valueOf(name, held)]));
  }

  /** Of that, what was changed. */
  changesAsRead(): FormValues {
    return Object.fromEntries(Object.entries(this.asRead()).filter(([name]) => this.isTouched(name)));
  }

  /** Every value as a create takes it, also those that no field shows. */
  allValues(): FormValues {
    return this.toSend(() => true);
  }

  /** What a write takes: others may have changed the rest meanwhile. */
  changedValues(): FormValues {
    const values = this.toSend((name) => this.isTouched(name));
    const lists = Object.entries(this.listChanges()).filter(([name]) => name in values);
    return { ...values, ...Object.fromEntries(lists) };
  }

  /**
   * What the user has put into lists and taken out. A list that came with another field's change isn't theirs, and one
   * that was chosen before the server told any is whole: a late default adds nothing to it.
   */
  private listChanges(): Record<string, RelationCommandList> {
    const before = [this.read() ?? {}, ...this.delivery.lost.map(({ held }) => held)];
    const lists = Object.entries(this.changes())
      .filter(([name]) => this.fields[name]?.kind === 'several' && this.turns.get(name)?.isByHand)
      .filter(([name]) => this.readValue(name) !== undefined);
    const changeOf = (name: string, held: unknown) =>
      relation.change(
        before.map((values) => values[name]),
        held,
      );
    return Object.fromEntries(lists.map(([name, held]) => [name, changeOf(name, held)]));
  }

  /** The lists as they were read now, changed in the same way. */
  private withChanges(lists: Record<string, RelationCommandList>): FormValues {
    const read = (name: string) => (this.readValue(name) || []) as unknown[];
    const changed = Object.entries(lists).map(([name, change]) => [
      name,
      kinds.several.toForm([...read(name), ...change]),
    ]);
    return Object.fromEntries(changed);
  }

  private toSend(isDue: (name: string) => boolean): FormValues {
    const due = Object.entries(this.asRead()).filter(([name]) => !this.fields[name]?.editor && isDue(name));
    const commands = this.editors().map(([name, editor]) => [name, editor.commands()]);
    return { ...serverValues(Object.fromEntries(due)), ...Object.fromEntries(commands.filter(([, list]) => list)) };
  }

  private take(values: FormValues, from?: string): void {
    for (const [name, value] of Object.entries(values)) this.turns.set(name, this.turnTo(name, value, from));
    this.changes.update((changes) => ({ ...changes, ...values }));
    this.choices.update();
  }

  private turnTo(name: string, value: unknown, from?: string): Turn {
    const turn = this.turns.get(name) ?? { causes: [], isByHand: false };
    // What others have saved stands under the field by now.
    const over = this.isTouched(name) && !(name in this.rivals()) ? this.seen(name) : this.readValue(name);
    if (!from) return { ...turn, isByHand: true, over };
    // What was typed is still the user's own where it is only confirmed.
    const isConfirmed = turn.isByHand && this.isTouched(name) && !differs(this.held()[name], value);
    return { causes: [...new Set([...turn.causes, from])], isByHand: isConfirmed, over };
  }

  /** What follows at once from a field's value: what others had chosen by it goes. */
  private consequencesOf(name: string): FormValues {
    const lost = this.followersOf(name).map((follower) => [follower, false]);
    return { ...Object.fromEntries(lost), ...this.fields[name]?.changed?.(this.held()) };
  }

  /**
   * A field of a saved record is as it was read. What had followed from its change goes, too: others may have saved
   * something else meanwhile. What follows from other changes as well does so anew.
   */
  takeBack(name: string): void {
    const causesOf = (other: string) => this.turns.get(other)?.causes ?? [];
    const followed = (other: string) => !this.turns.get(other)?.isByHand && causesOf(other).includes(name);
    const isOver = (other: string) => other === name || followed(other) || !this.isTouched(other);
    const gone = Object.keys(this.changes()).filter(isOver);
    const causes = new Set(gone.flatMap(causesOf));
    const isGone = ([other]: [string, unknown]) => gone.includes(other);
    this.changes.update((changes) => Object.fromEntries(Object.entries(changes).filter((entry) => !isGone(entry))));
    for (const other of gone) this.turns.delete(other);
    // Still newer than an answer that is on its way.
    this.turns.set(name, { causes: [], isByHand: false });
    for (const cause of [...causes].filter((cause) => this.isTouched(cause))) {
      this.set(Object.fromEntries(Object.entries(this.consequencesOf(cause)).filter(isGone)), cause);
    }
    this.choices.update();
    const asking = this.fields[name]?.repeats ?? name;
    if (!this.fields[asking]?.asks) return;
    for (const [, editor] of this.editors()) editor.follow?.([], name);
    const isAsked = (other: string) => other === asking || this.fields[other]!.repeats === asking;
    const from = this.names.find((other) => isAsked(other) && this.isTouched(other));
    const isDue = from || this.editors().some(([, editor]) => editor.isChanged());
    if (isDue) this.questions.ask(asking, from ?? name);
    else this.questions.close(asking);
  }

  private holdsSaved(): boolean {
    return isSavedId(this.readValue('id'));
  }

  /** The changes in which the form differs from these values. */
  private changedSince(values: FormValues): FormValues {
    return Object.fromEntries(Object.entries(this.changes()).filter(([name, value]) => differs(values[name], value)));
  }

  /** Replaces a value of which the user knows nothing. */
  private put(name: string, value: unknown): void {
    const part = name in this.changes() ? this.changes : this.read;
    part.update((values) => values && { ...values, [name]: value });
  }

  /** The fields that lose their choice with this one's: those that follow it, and those that follow them. */
  private followersOf(name: string): string[] {
    const followers = this.names.filter((other) => {
      const { follows, keeps } = this.fields[other]!;
      return !keeps && follows?.includes(name);
    });
    return followers.flatMap((follower) => [follower, ...this.followersOf(follower)]);
  }

  private name(field: string, names: readonly IdNamePair[]): void {
    const named = (held: unknown): unknown => {
      if (isPair(held)) return held[1] ? held : (names.find(([id]) => id === held[0]) ?? held);
      return Array.isArray(held) ? held.map(named) : held;
    };
    this.put(field, named(this.held()[field]));
  }

  private preselect(field: string, choices: readonly IdNamePair[]): void {
    const { preselect, follows = [] } = this.fields[field]!;
    const { isFilled } = this.kindOf(field);
    const isTaken = isFilled(this.held()[field]) || [field, ...follows].some((name) => name in this.changes());
    if (!preselect || !this.read() || isTaken) return;
    const chosen = preselect(choices);
    if (!isFilled(chosen)) return;
    this.put(field, chosen);
    this.choices.update();
  }

  /**
   * Changed, and not changed back, unless the server may have the change by now. What came with such a change counts
   * too, also where it is as it was: the server may hold another value by now, which doesn't belong to that change.
   */
  isTouched(name: string): boolean {
    const isOther = (field: string) => differs(this.unchanged()[field], this.held()[field]);
    const causes = this.turns.get(name)?.causes ?? [];
    return name in this.changes() && ((this.record ?? this).delivery.isInDoubt || [name, ...causes].some(isOther));
  }

  /** The user has chosen its value here, be it the one that was read, and hasn't taken that back. */
  isChosen(name: string): boolean {
    return name in this.changes();
  }

  /** The fields that were changed, each with what brought its change. */
  touched(): [string, Turn][] {
    return [...this.turns].filter(([name]) => this.isTouched(name));
  }

  private lacks(name: string, rule: 'required' | 'recommended'): boolean {
    const field = this.fields[name]!;
    return this.holds(field[rule]) && this.holds(field.shown ?? true) && !this.kindOf(name).isFilled(this.held()[name]);
  }

  private faultOf(name: string): TextKey | undefined {
    if (!this.holds(this.fields[name]!.shown ?? true)) return undefined;
    return this.kindOf(name).fault?.(this.held()[name], this.readValue(name), this.held());
  }

  kindOf(name: string): Kind {
    const field = this.fields[name];
    return { ...kinds[field?.kind ?? 'own'], ...field };
  }

  private editors(): [string, NestedEditor][] {
    return Object.entries(this.fields).flatMap(([name, { editor }]) => (editor ? [[name, editor]] : []));
  }
}

export function injectFormServices() {
  return { odoo: inject(OdooProvider), users: inject(UsersService), loading: inject(LoadingService) };
}

interface FormUse {
  /** The values with which it is filled at once. */
  start?: object;
  /** Tells a sheet's form from the others of its screen: the sheet, and the record that it is opened for. */
  sheet?: () => string;
  /** What was left typed is offered, as something to save; true when missing. */
  isOffered?: boolean;
}

/**
 * A form that is no record's, such as a report's or a sheet's. As soon as it is filled, it goes on from what was left
 * typed in it, or offers that.
 */
export function injectForm<T>(fields: FormFields<T>, { start, sheet, isOffered = true }: FormUse = {}): FormState<T> {
  const form = new FormState(fields, injectFormServices());
  const keeping = injectKeeping(
    () => form,
    (earlier) => form.takeOver(earlier),
    sheet,
  );
  const isFilled = computed(() => !!form.values());
  effect(() => {
    if (isFilled()) untracked(() => keeping.open());
  });
  form.keeping = isOffered ? keeping : { ...keeping, isOffering: signal(false) };
  if (start) form.fill(start);
  return form;
}
