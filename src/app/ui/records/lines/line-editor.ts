import { computed, signal } from '@angular/core';
import type { RecordRow, RelationCommandList } from '@core/server/types';
import { Loadable } from '@core/tools/loadable';
import { readRecords } from '@data/erp/read-records';
import { createdValues, isSavedId, lineCommands, linkedIds, temporaryIds } from '@data/erp/relation-commands';
import { live } from '@data/live-record';
import type { FormServices } from '@ui/forms/form/field-choices';
import type { LineRival, NestedEditor, NestingForm } from '@ui/forms/form/form-fields';
import { FormState, injectFormServices, type Turn } from '@ui/forms/form/form-state';
import { differs, isSameIn } from '@ui/forms/form/same-values';
import { findLines, isSameState, type SavedIds, type SentLines } from '@ui/forms/form/sent-lines';
import type { LineTable, Told } from './line-table';

/** What the change of one of the record's fields has brought to saved lines, by their ids. */
interface Given<L> {
  from: string;
  /** Of the saved lines that there were. */
  ids: readonly number[];
  lines: ReadonlyMap<number, Partial<L>>;
}

/** Two lines have the same changes. */
function isSameLine<L extends RecordRow>(one: L, other: L): boolean {
  const names = Object.keys(one) as (keyof L)[];
  return (
    names.length === Object.keys(other).length &&
    names.every((name) => name in other && !differs(one[name], other[name]))
  );
}

const nameOf = (line?: { id: number; name?: string }): string => line?.name || '';

/**
 * The lines of a record while its form is open. The rows that show and the commands that are sent follow from one
 * state: the lines as read, those that were changed or added, and those that were deleted.
 */
export class LineEditor<L extends RecordRow> implements NestedEditor {
  readonly read = new Loadable<L[]>();
  /** Of the line that is open. */
  readonly form: FormState<L>;
  readonly isOpen = computed(() => !!this.form.values());
  /** The open line is the user's addition: neither saved nor given by the defaults. */
  readonly isNew = computed(() => this.added.has(this.form.values()?.id));

  /** In the order of their last change: all of a new line, and of a saved one what was changed, with its id. */
  private readonly changed = signal<readonly L[]>([]);
  private readonly deleted = signal<readonly number[]>([]);
  private readonly given = signal<Given<L> | undefined>(undefined);
  /** What completes the changed lines, as each of them stands. */
  private completions = signal<ReadonlyMap<L, Partial<L>>>(new Map());
  private readonly replaced = computed(() => new Set([...this.deleted(), ...this.changed().map(({ id }) => id)]));
  /** The saved lines that came, but for the user's changes in them. */
  private readonly saved = computed(
    () => new Map(this.read.value()?.map((line) => [line.id, { ...live(line), ...this.givenLines().get(line.id) }])),
  );
  readonly rows = computed(() => {
    const untouched = [...this.saved().values()].filter(({ id }) => !this.replaced().has(id));
    const changed = this.changed().flatMap((line) => {
      const saved = this.saved().get(line.id);
      return saved || !isSavedId(line.id) ? { ...saved, ...line, ...this.completions().get(line) } : [];
    });
    const shared = this.table.shared?.();
    const rows = [...untouched, ...changed];
    return shared ? rows.map((line) => ({ ...line, ...shared })) : rows;
  });

  /** Of the saved lines, also of those that didn't come. */
  private savedIds: readonly number[] = [];
  private nextId = temporaryIds();
  private readonly added = new Set<unknown>();
  /** What brought the changes of each line, by its id. */
  private turns = new Map<unknown, ReadonlyMap<string, Turn>>();
  /** The state from which the user's changes are told: of new lines it has those that the defaults gave. */
  private start = this.sent();
  /** The line that is open, as it was when it was opened. */
  private opened?: L;

  constructor(
    readonly table: LineTable<L>,
    private readonly services: FormServices,
  ) {
    this.form = new FormState(table.form, services);
  }

  belongTo(record: NestingForm): void {
    this.form.record = record;
  }

  /** The records that defaults would create are unsaved rows. */
  fill(value: unknown): void {
    const ids = linkedIds(value);
    this.savedIds = ids;
    this.close();
    this.turns.clear();
    this.deleted.set([]);
    this.given.set(undefined);
    this.changed.set(createdValues(value).map((values) => ({ ...values, id: this.nextId() }) as L));
    this.start = this.sent();
    void this.read.load((show) => this.readLines(ids, show));
  }

  /** It only keeps what it takes over. Without its record it would be told something else: the form that goes on asks. */
  another(): LineEditor<L> {
    const asks = () => new Promise(() => undefined);
    const fields = Object.entries(this.form.fields);
    const form = Object.fromEntries(fields.map(([name, field]) => [name, field.asks ? { ...field, asks } : field]));
    return new LineEditor<L>({ ...this.table, form: form as never }, this.services);
  }

  takeOver(earlier: this): void {
    this.nextId = earlier.nextId;
    this.turns = new Map(earlier.turns);
    // Some may still be on their way to that editor.
    this.completions = earlier.completions;
    this.start = earlier.start;
    for (const id of earlier.added) this.added.add(id);
    this.changed.set(earlier.changed());
    this.deleted.set(earlier.deleted());
    this.given.set(earlier.given());
    if (!earlier.isOpen()) return;
    this.begin(earlier.opened!);
    this.form.takeOver(earlier.form);
    this.form.layUnder(this.opened!);
  }

  /** The saved lines once they are read, without the user's changes. */
  async savedLines(): Promise<readonly L[]> {
    if (this.read.state() !== 'there') await this.read.renew();
    if (this.read.state() === 'failed') throw this.read.failure();
    return [...this.saved().values()];
  }

  /** What brought a line's value, if it was changed since the line was read. */
  turnOf({ id }: Pick<L, 'id'>, name: string): Turn | undefined {
    return this.turns.get(id)?.get(name);
  }

  /** Takes what the lines are told, but for what was typed by hand. */
  follow(told: readonly Told<L>[], from: string): void {
    const ids = new Set(this.rows().map(({ id }) => id));
    const given = new Map(this.givenLines());
    for (const { id, values, from: own } of told.filter(({ id }) => ids.has(id))) {
      if (own) this.tell(id, values, own);
      else given.set(id, { ...given.get(id), ...values } as Partial<L>);
    }
    this.given.set({ from, ids: this.savedIds, lines: this.form.record?.isChosen(from) ? given : new Map() });
    if (!this.isOpen()) return;
    const saved = this.saved().get(this.opened!.id);
    if (saved) this.form.layUnder(saved);
    this.table.followOpen?.(this.form);
  }

  /** Reads the choices before a line is opened. */
  prepare(): void {
    this.form.choices.update();
  }

  add(): void {
    const id = this.nextId();
    this.added.add(id);
    this.open({ ...this.table.blank(), id } as L);
  }

  open(line: L): void {
    const { id: _, ...changes } = (isSavedId(line.id) && this.ownChanges(line.id)) || { id: line.id };
    this.begin(line);
    this.form.resume(this.opened!, changes, this.turns.get(line.id) ?? []);
  }

  close(): void {
    this.form.clear();
  }

  /** Takes the open line along. One that lacks something since it followed the record opens in its place. */
  async finish(): Promise<boolean> {
    if (!(await this.take())) return false;
    const lacking = this.rows().find((line) => this.turns.get(line.id)?.size && !this.isSound(line));
    if (!lacking) return true;
    this.open(lacking);
    return this.form.check();
  }

  /** Takes the open line among the rows, at their end, once its onchange has answered and if it is complete. */
  async take(): Promise<boolean> {
    const { isSameOpening } = this.form;
    if (!this.isOpen()) return true;
    const isComplete = await this.form.check();
    if (!isSameOpening()) return !this.isOpen();
    if (!isComplete) return false;
    this.keep(this.opened!.id);
    this.close();
    return true;
  }

  remove({ id }: L): void {
    this.changed.update((lines) => lines.filter((line) => line.id !== id));
    if (isSavedId(id)) this.deleted.update((ids) => [...new Set([...ids, id])]);
  }

  isChanged(): boolean {
    return this.isTouched() || this.isOpen() || this.givenLines().size > 0;
  }

  /** None while the lines are as the server gave them. */
  commands(): RelationCommandList | undefined {
    const shared = this.table.shared?.();
    const given = this.givenLines();
    if (!this.isTouched() && !shared && !given.size) return undefined;
    const created = this.changed().filter(({ id }) => !isSavedId(id));
    const updated = this.changed().filter(({ id }) => isSavedId(id));
    const others = this.savedIds.filter((id) => !this.replaced().has(id) && (shared || given.has(id)));
    return lineCommands({
      deleted: this.deleted(),
      created: created.map((line) => ({ ...line, ...shared })),
      updated: [...updated, ...others.map((id) => ({ id }))].map((line) => ({
        ...given.get(line.id),
        ...line,
        ...shared,
      })),
    });
  }

  sent(): SentLines {
    return { changed: this.changed(), deleted: this.deleted(), savedIds: this.savedIds };
  }

  find(value: unknown, sent: SentLines): Promise<SavedIds | undefined> {
    return findLines(
      sent,
      linkedIds(value),
      (ids) => this.readLines(ids),
      (line, other) => isSameIn(this.form, line, other),
    );
  }

  goOn(value: unknown, sent: SentLines, ids: SavedIds): void {
    const held = new Set(this.changed().map(({ id }) => id));
    for (const turns of this.turns.values()) for (const turn of turns.values()) turn.over = undefined;
    this.turns = new Map([...this.turns].map(([id, turns]) => [ids.get(id as number) ?? id, turns]));
    const droppedSince = [...ids].filter(([id]) => !held.has(id)).map(([, savedId]) => savedId);
    this.deleted.update((deleted) => [...deleted.filter((id) => !sent.deleted.includes(id)), ...droppedSince]);
    this.changed.update((lines) =>
      lines
        .filter((line) => !sent.changed.includes(line))
        .map((line) => ({ ...line, id: ids.get(line.id) ?? line.id })),
    );
    this.keepOver(linkedIds(value));
  }

  isBehind(value: unknown): boolean {
    return differs(this.given()?.ids, linkedIds(value));
  }

  renew(value: unknown): string[] {
    const ids = linkedIds(value);
    const isLeft = (id: number) => !isSavedId(id) || ids.includes(id);
    const gone = [...this.replaced()].filter((id) => !isLeft(id));
    const names = gone.map((id) => nameOf(this.read.value()?.find((line) => line.id === id)));
    this.deleted.update((deleted) => (this.table.keepsLines?.() ? [] : deleted.filter(isLeft)));
    this.changed.update((lines) => lines.filter(({ id }) => isLeft(id)));
    this.keepOver(ids);
    return names;
  }

  async rivals(): Promise<LineRival[]> {
    const { fields } = this.form;
    const changed = this.changed().filter(({ id }) => isSavedId(id));
    const names = (Object.keys(fields) as (keyof L & string)[]).filter(
      (name) => fields[name]!.kind !== 'several' && changed.some((line) => name in line),
    );
    // What the server has may be what was sent.
    if (!names.length || this.form.record?.delivery.isInDoubt) return [];
    const [now] = await Promise.all([this.readLines(changed.map(({ id }) => id)), this.savedLines()]);
    return (now ?? []).flatMap((theirs) => {
      const mine = this.ownChanges(theirs.id);
      const read = this.saved().get(theirs.id);
      const isRival = (name: keyof L & string) =>
        mine?.[name] !== undefined &&
        differs(this.turnOf(theirs, name)?.over ?? read?.[name], theirs[name]) &&
        !isSameIn(this.form, { [name]: mine[name] }, { [name]: theirs[name] });
      return names.filter(isRival).map((name) => ({ line: nameOf(read), field: fields[name]!, value: theirs[name] }));
    });
  }

  /** Keeps what is still changed, over the saved lines that there are now. */
  private keepOver(ids: readonly number[]): void {
    this.start = { changed: [], deleted: [], savedIds: ids };
    this.savedIds = ids;
    if (this.isChanged()) void this.read.load((show) => this.readLines(ids, show));
  }

  /** What the present value of the record's field has brought. */
  private givenLines(): Given<L>['lines'] {
    const given = this.given();
    return given && this.form.record?.isChosen(given.from) ? given.lines : new Map();
  }

  private isTouched(): boolean {
    return !isSameState(this.start, this.sent());
  }

  private begin(line: L): void {
    this.opened = (isSavedId(line.id) ? this.saved().get(line.id) : this.ownChanges(line.id)) ?? line;
    this.form.clear();
  }

  private ownChanges(id: number): L | undefined {
    return this.changed().find((line) => line.id === id);
  }

  /** Puts what the form holds in the place of a line's earlier changes. Where that is the same, the line stays. */
  private keep(id: number): void {
    const before = this.ownChanges(id);
    const [values, turns] = isSavedId(id)
      ? [this.form.changesAsRead(), []]
      : [this.form.asRead(), this.turns.get(id) ?? []];
    const [unchanged, line] = [{ id } as L, { ...values, id } as L];
    this.turns.set(id, new Map([...turns, ...this.form.touched()]));
    if (isSameLine(before ?? unchanged, line)) return;
    const others = this.changed().filter((other) => other !== before);
    this.changed.set(isSameLine(unchanged, line) ? others : [...others, line]);
    void this.complete(id);
  }

  /** Lays values over a line's changes, where they stand. */
  private tell(id: number, values: Partial<L>, from: string): void {
    const turns = this.turns.get(id) ?? new Map<string, Turn>();
    const turnOf = (name: string): Turn => ({ causes: [...(turns.get(name)?.causes ?? []), from], isByHand: false });
    this.turns.set(id, new Map([...turns, ...Object.keys(values).map((name) => [name, turnOf(name)] as const)]));
    this.changed.update((lines) => lines.map((line) => (line.id === id ? { ...line, ...values } : line)));
    void this.complete(id);
  }

  private async complete(id: number): Promise<void> {
    const [line, row] = [this.ownChanges(id), this.rows().find((row) => row.id === id)];
    const completion = line && row && (await this.table.complete?.(row).catch(() => undefined));
    if (completion) this.completions.update((completions) => new Map(completions).set(line, completion));
  }

  private isSound(line: L): boolean {
    const form = new FormState<L>(this.table.form, this.services);
    form.show(line);
    return form.isSound();
  }

  private async readLines(ids: readonly number[], show: (first: L[]) => void = () => undefined): Promise<L[] | null> {
    const { model, fields, read } = this.table;
    return read && ids.length ? read([...ids], show) : readRecords<L>(this.services.odoo, model, ids, fields);
  }
}

export function injectLineEditor<L extends RecordRow>(table: LineTable<L>): LineEditor<L> {
  return new LineEditor(table, injectFormServices());
}
