import { signal } from '@angular/core';
import type { RelationCommandList } from '@core/server/types';
import { htmlOfText } from '@core/tools/plain-text';
import { isSavedId, relation, temporaryIds } from '@data/erp/relation-commands';
import { shortName } from '@data/todo/memo';
import { IN_PROCESS, type TaskRow } from '@data/todo/todo.models';
import type { NestedEditor } from '@ui/forms/form/form-fields';
import { findLines, type SavedIds, type SentLines } from '@ui/forms/form/sent-lines';

/** A task that isn't saved yet has what was typed, and whose it is. */
type Line = TaskRow & { typed?: { text: string; owner: number } };

/** What the lines need of their notebook's form. */
interface LinesHost {
  /** Who gets a task that is entered now. */
  owner(): number;
  /** The notebook's tasks as the server has them. */
  read(): Promise<TaskRow[]>;
}

/** The tasks in a notebook's form: the saved ones, and those typed line by line, which are saved with the notebook. */
export class NotebookLines implements NestedEditor {
  readonly rows = signal<readonly Line[]>([]);
  /** The text of the entry box. */
  readonly entry = signal('');

  private nextId = temporaryIds();

  constructor(private readonly host: LinesHost) {}

  /** Takes the entry box's new text. A line break in it, typed or pasted, makes it a task. */
  type(text: string): void {
    const isEnter = text.replace('\n', '') === this.entry();
    if (!text.includes('\n')) this.entry.set(text);
    else this.add(isEnter ? this.entry() : text.replace(/^\n+|\n+$/g, ''));
  }

  patch({ id }: TaskRow, values: Partial<TaskRow>): void {
    this.rows.update((rows) => rows.map((row) => (row.id === id ? { ...row, ...values } : row)));
  }

  remove({ id }: TaskRow): void {
    this.rows.update((rows) => rows.filter((row) => row.id !== id));
  }

  /** Open tasks first; otherwise each keeps its place. */
  orderTasks(): void {
    this.rows.update((rows) => [...rows].sort((a, b) => Number(b.open) - Number(a.open)));
  }

  /** Brings the saved lines up to date where they stand; one whose task is gone goes. */
  async reload(): Promise<void> {
    const asAsked = new Set(this.rows());
    const stored = new Map((await this.host.read()).map((task) => [task.id, task]));
    const renewed = (row: Line): Line | undefined => {
      const task = stored.get(row.id);
      // A tick given meanwhile is newer than the answer.
      return task && (asAsked.has(row) ? task : { ...task, open: row.open });
    };
    this.rows.update((rows) => rows.flatMap((row) => (row.typed ? row : (renewed(row) ?? []))));
  }

  fill(tasks: unknown): void {
    this.rows.set((tasks as TaskRow[] | undefined) ?? []);
    this.entry.set('');
  }

  another(): NotebookLines {
    return new NotebookLines(this.host);
  }

  takeOver(earlier: this): void {
    this.nextId = earlier.nextId;
    // The same rows: some may be on their way to the server.
    this.rows.update((rows) => [...earlier.rows().filter(({ typed }) => typed), ...rows]);
    this.entry.set(earlier.entry());
  }

  isChanged(): boolean {
    return !!this.entry() || this.rows().some(({ typed }) => typed);
  }

  async finish(): Promise<boolean> {
    this.add(this.entry());
    return true;
  }

  commands(): RelationCommandList | undefined {
    const typed = this.rows().filter(({ typed }) => typed);
    return typed.length ? typed.map((row) => relation.create(newTask(row))) : undefined;
  }

  sent(): SentLines {
    const [changed, saved] = [this.rows().filter(({ typed }) => typed), this.rows().filter(({ id }) => isSavedId(id))];
    return { changed, deleted: [], savedIds: saved.map(({ id }) => id) };
  }

  find(tasks: unknown, sent: SentLines): Promise<SavedIds | undefined> {
    const stored = (tasks as TaskRow[] | undefined) ?? [];
    return findLines(
      sent,
      stored.map(({ id }) => id),
      (ids) => stored.filter(({ id }) => ids.includes(id)),
      (line, { name }) => (line as Line).name === name,
    );
  }

  goOn(tasks: unknown, { changed }: SentLines): void {
    const typedSince = this.rows().filter((row) => row.typed && !changed.includes(row));
    this.rows.set([...typedSince, ...((tasks as TaskRow[] | undefined) ?? [])]);
  }

  private add(text: string): void {
    this.entry.set('');
    if (!text.trim()) return;
    const typed = { text, owner: this.host.owner() };
    const line = { id: this.nextId(), name: shortName(text), open: true, its_favorite: false, typed };
    this.rows.update((rows) => [line, ...rows]);
  }
}

function newTask({ open, name, typed }: Line): Record<string, unknown> {
  const { text, owner } = typed!;
  return {
    open,
    offline: true,
    name,
    memo: htmlOfText(text),
    stage_id: false,
    agreement_state_id: IN_PROCESS,
    its_template: false,
    user_id: owner,
    tag_ids: [],
    note_id: false,
    project_create: false,
    project_id: false,
    new_project_name: false,
    new_project_key: false,
    project_user_id: owner,
    user_task_id: false,
    task_type_id: false,
    task_id: false,
    responsible_id: owner,
    message_follower_ids: false,
    message_ids: false,
  };
}
