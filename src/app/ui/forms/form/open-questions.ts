import { signal } from '@angular/core';
import type { FormState } from './form-state';

/** `from` names the field whose change is to be answered. */
interface OpenQuestion {
  from: string;
  failed?: { failure: unknown };
}

/** In milliseconds. */
const TYPING_PAUSE = 400;

/** What the fields of a form have asked, and what else its save waits for. */
export class OpenQuestions {
  /** By their fields: those that have no answer yet, or a failure in its place. */
  readonly open = signal<ReadonlyMap<string, OpenQuestion>>(new Map());
  /** One that is given up holds nobody back any more. */
  private readonly waits = new Map<unknown, { over: Promise<void>; end(): void }>();

  constructor(private readonly form: Pick<FormState, 'fields' | 'held' | 'turns' | 'readValue' | 'set'>) {}

  /** Asks what follows from the change of a field. */
  follow(name: string): void {
    const repeated = this.form.fields[name]?.repeats;
    // A question that is still open asks for more than a repeated one.
    if (repeated) this.ask(repeated, this.open().get(repeated)?.from ?? name, TYPING_PAUSE);
    else this.ask(name, name);
  }

  /** Asks what follows from a field's value; after a failure, the same again. */
  ask(name: string, from = this.open().get(name)?.from ?? name, delay = 0): void {
    const { form } = this;
    const { asks } = form.fields[name] ?? {};
    if (!asks) return;
    const mark = (question: OpenQuestion) => this.open.update((open) => new Map(open).set(name, question));
    const question = { from };
    const isDue = () => this.open().get(name) === question;
    // What the user has changed since the question is newer than its answer.
    const asked = new Map(form.turns);
    const isOlder = ([other]: [string, unknown]) => form.turns.get(other) === asked.get(other);
    const isTyped = (other: string) => !!form.turns.get(other)?.isByHand;
    const answer = async () => {
      if (delay) await new Promise((resolve) => setTimeout(resolve, delay));
      const values = isDue() && (await asks(form.held(), { from, isTyped, read: (other) => form.readValue(other) }));
      if (!isDue()) return;
      this.close(name);
      form.set(Object.fromEntries(Object.entries(values || {}).filter(isOlder)), from);
    };
    const fail = (failure: unknown) => isDue() && mark({ from, failed: { failure } });
    mark(question);
    this.waitFor(answer().catch(fail), name);
  }

  /** Takes the place of what was awaited under the same key. */
  waitFor(work: Promise<unknown>, key: unknown = work): void {
    this.end(key);
    let end!: () => void;
    const over = new Promise<void>((resolve) => (end = resolve));
    const finish = () => this.waits.get(key)?.over === over && this.end(key);
    this.waits.set(key, { over, end });
    work.then(finish, finish);
  }

  /** It is answered, or given up. */
  close(name: string): void {
    this.open.update((open) => new Map([...open].filter(([other]) => other !== name)));
    this.end(name);
  }

  clear(): void {
    this.open.set(new Map());
    for (const key of this.waits.keys()) this.end(key);
  }

  /** Ends with something that is awaited now; nothing where all has come, failed or was given up. */
  get awaited(): Promise<void> | undefined {
    return this.waits.values().next().value?.over;
  }

  private end(key: unknown): void {
    this.waits.get(key)?.end();
    this.waits.delete(key);
  }
}
