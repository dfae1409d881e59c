import { computed, signal } from '@angular/core';
import type { RecordRow, RelationCommandList } from '@core/server/types';
import { Loadable } from '@core/tools/loadable';
import { readRecords } from '@data/erp/read-records';
import { createdValues, isSavedId, lineCommands, linkedIds, temporaryIds } from '@data/erp/relation-commands';
import { live } from '@data/live-record';
import type { FormServices } from '@ui/forms/form/field-choices';
import type { NestedEditor } from '@ui/forms/form/form-fields';
import { FormState, injectFormServices, isByHand, type Turn } from '@ui/forms/form/form-state';
import { findLines, type SavedIds, type SentLines } from '@ui/forms/form/sent-lines';
import type { LineTable } from './line-table';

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
  private readonly replaced = computed(() => new Set([...this.deleted(), ...this.changed().map(({ id }) => id)]));
  readonly rows = computed(() => {
    const read = this.read.value() ?? [];
    const untouched = read.filter(({ id }) => !this.replaced().has(id));
    const changed = this.changed().flatMap((line) => {
      const saved = read.find(({ id }) => id === line.id);
      return saved ? { ...live(saved), ...line } : isSavedId(line.id) ? [] : line;
    });
    const shared = this.table.shared?.();
    const rows = [...untouched, ...changed];
    return shared ? rows.map((line) => ({ ...live(line), ...shared })) : rows;
  });

  /** Of the saved lines, also of those that didn't come. */
  private savedIds: readonly number[] = [];
  private nextId = temporaryIds();
  private readonly added = new Set<unknown>();
  /** What brought the changes of each line, by its id. */
  private turns = new Map<unknown, ReadonlyMap<string, Turn>>();
  private isTouched = false;
  /** The line that is open, as it was when it was opened. */
  private opened?: L;

  constructor(
    readonly table: LineTable<L>,
    private readonly services: FormServices,
  ) {
    this.form = new FormState(table.form, services);
  }

  /** The records that defaults would create are unsaved rows. */
  fill(value: unknown): void {
    const ids = linkedIds(value);
    this.savedIds = ids;
    this.close();
    this.isTouched = false;
    this.turns.clear();
    this.deleted.set([]);
    this.changed.set(createdValues(value).map((values) => ({ ...values, id: this.nextId() }) as L));
    void this.read.load((show) => this.readLines(ids, show));
  }

  takeOver(earlier: this): void {
    this.nextId = earlier.nextId;
    this.turns = new Map(earlier.turns);
    this.isTouched = earlier.isTouched;
    for (const id of earlier.added) this.added.add(id);
    this.changed.set(earlier.changed());
    this.deleted.set(earlier.deleted());
    if (!earlier.isOpen()) return;
    this.open(earlier.opened!);
    this.form.takeOver(earlier.form);
  }

  /** The rows, once the saved ones are read. */
  async allRows(): Promise<readonly L[]> {
    if (this.read.state() !== 'there') await this.read.renew();
    if (this.read.state() === 'failed') throw this.read.failure();
    return this.rows();
  }

  /** What brought a line's value, if it was changed since the line was read. */
  turnOf({ id }: L, name: string): Turn | undefined {
    return this.turns.get(id)?.get(name);
  }

  /** Takes new values, by the lines' ids, but for what was typed by hand. */
  follow(answers: ReadonlyMap<unknown, Partial<L>>, from: string): void {
    for (const line of this.rows()) {
      const told = Object.entries(answers.get(line.id) ?? {});
      const due = told.filter(([name]) => !isByHand(this.turnOf(line, name)));
      if (due.length)
        this.change(
          line.id,
          Object.fromEntries(due),
          due.map(([name]) => [name, { from }]),
        );
    }
    if (this.isOpen()) this.table.followOpen?.(this.form, answers.get(this.opened!.id) ?? {});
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
    this.opened = line;
    this.form.clear();
    this.form.fill(line, this.turns.get(line.id));
  }

  close(): void {
    this.form.clear();
  }

  /** Takes the open line along. One that lacks something since it followed the record opens in its place. */
  async finish(): Promise<boolean> {
    if (!(await this.take())) return false;
    const lacking = this.rows().find((line) => this.turns.has(line.id) && !this.isSound(line));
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
    const { id } = this.opened!;
    this.change(id, isSavedId(id) ? this.form.changesAsRead() : this.form.asRead(), this.form.touched(), true);
    this.close();
    return true;
  }

  remove({ id }: L): void {
    this.changed.update((lines) => lines.filter((line) => line.id !== id));
    if (isSavedId(id)) this.deleted.update((ids) => [...new Set([...ids, id])]);
    this.isTouched = true;
  }

  isChanged(): boolean {
    return this.isTouched || this.isOpen();
  }

  /** None while the lines are as the server gave them. */
  commands(): RelationCommandList | undefined {
    const shared = this.table.shared?.();
    if (!this.isTouched && !shared) return undefined;
    const created = this.changed().filter(({ id }) => !isSavedId(id));
    const updated = this.changed().filter(({ id }) => isSavedId(id));
    const others = shared ? this.savedIds.filter((id) => !this.replaced().has(id)) : [];
    return lineCommands({
      deleted: this.deleted(),
      created: created.map((line) => ({ ...line, ...shared })),
      updated: [...updated.map((line) => ({ ...line, ...shared })), ...others.map((id) => ({ ...shared, id }))],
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
      (line, other) => this.form.isSame(line, other),
    );
  }

  goOn(value: unknown, sent: SentLines, ids: SavedIds): void {
    const held = new Set(this.changed().map(({ id }) => id));
    const droppedSince = [...ids].filter(([id]) => !held.has(id)).map(([, savedId]) => savedId);
    this.deleted.update((deleted) => [...deleted.filter((id) => !sent.deleted.includes(id)), ...droppedSince]);
    this.changed.update((lines) =>
      lines
        .filter((line) => !sent.changed.includes(line))
        .map((line) => ({ ...line, id: ids.get(line.id) ?? line.id })),
    );
    this.keepOver(linkedIds(value));
  }

  refused(value: unknown): string[] {
    const ids = linkedIds(value);
    const isLeft = (id: number) => !isSavedId(id) || ids.includes(id);
    const gone = this.savedIds.filter((id) => !isLeft(id));
    const names = gone.map((id) => nameOf(this.read.value()?.find((line) => line.id === id)));
    this.deleted.update((deleted) => (this.table.keepsLines?.() ? [] : deleted.filter(isLeft)));
    this.changed.update((lines) => lines.filter(({ id }) => isLeft(id)));
    this.keepOver(ids);
    return names;
  }

  /** Keeps what is still changed, over the saved lines that there are now. */
  private keepOver(ids: readonly number[]): void {
    this.isTouched = this.changed().length + this.deleted().length > 0;
    this.savedIds = ids;
    if (this.isChanged()) void this.read.load((show) => this.readLines(ids, show));
  }

  /** Lays values over a line, which stays in its place among the changed ones or becomes their last. */
  private change(id: number, values: object, turns: readonly [string, Turn][], isLast = false): void {
    this.turns.set(id, new Map([...(this.turns.get(id) ?? []), ...turns]));
    this.changed.update((lines) => {
      const before = lines.find((line) => line.id === id);
      const line = { ...before, ...values, id } as L;
      if (!before || isLast) return [...lines.filter((other) => other !== before), line];
      return lines.map((other) => (other === before ? line : other));
    });
    this.isTouched = true;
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
