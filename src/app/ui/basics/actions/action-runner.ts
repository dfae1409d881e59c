import { computed, inject, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { Spoken } from '@core/dialogs/spoken';
import { injectTranslate } from '@core/i18n/inject-translate';
import type { TextKey } from '@core/i18n/text-key';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Changes } from '@core/server/changes';
import { endWith } from '@core/server/failures';
import { OdooProvider } from '@core/server/odoo.provider';
import type { RecordRow } from '@core/server/types';
import { type Answers, cancels, ConfirmService } from '../confirm/confirm.service';

/** Something that the user has the server do. Its steps run in the order in which they stand here. */
export interface Action<T = void> extends Pick<Answers, 'heading' | 'destroys'> {
  /** Its name, a translation key, by which it is asked about. */
  label?: TextKey;
  /** In spite of its name it asks nothing. */
  atOnce?: boolean;
  /** Asked in place of the name, which then is on the button that agrees: a translation key. */
  question?: TextKey;
  /** In its place, words that tell of the record. */
  asks?(record: T): string;
  /** What the question is about, told under it: the name of what goes. */
  subject?(record: T): string;
  /** A test or a choice. False or undefined ends the action; anything else, null too, is handed to `run`. */
  before?(record: T): unknown;
  /** Runs without the overlay. */
  quiet?: boolean;
  /**
   * Names what needs to wait for nothing but itself, such as a download or a heart. Steps without it change what the
   * record is: they exclude each other, and whatever shows the record reads it again, also after a failure.
   */
  apart?: string;
  /** Has succeeded unless it rejects; a rejection shows the error dialog. */
  run(record: T, chosen: unknown): Promise<unknown>;
  /** Goes to another screen with what `run` gave; not called once the user has left this one, or its record. */
  leave?(result: unknown, record: T): unknown;
}

/** What shows the record on which an action runs. */
export interface ActionTarget<T> {
  readonly table: { model: string };
  /** The user hasn't gone on to another record. */
  isAskedFor?(record: T): boolean;
  /** Reads the record again, and tells whether it still is what stood there when the step was tapped. */
  isAsSeen?(record: T): Promise<boolean>;
}

/** A step that cancels something is agreed to by its name: "Ok" could mean either. */
const answersTo = ({ heading, destroys, question, label }: Action<never>): Answers => ({
  heading,
  destroys,
  agree: question || cancels(label) ? label : undefined,
});

/** An action that runs: the id of its record, and its `apart`. */
interface Lock {
  id: unknown;
  apart?: string;
}

/** Runs the actions of a screen: one at a time on each record, and on the record on which it was tapped. */
export class ActionRunner {
  private readonly odoo = inject(OdooProvider);
  private readonly loading = inject(LoadingService);
  private readonly confirm = inject(ConfirmService);
  private readonly navigator = inject(NavigatorService);
  private readonly changes = inject(Changes);
  private readonly spoken = inject(Spoken);
  private readonly translate = injectTranslate();

  private readonly locks = signal<readonly Lock[]>([]);
  readonly isBusy = computed(() => this.locks().length > 0);

  /** Whether the action has run and succeeded. Never rejects. */
  run(action: Action): Promise<boolean>;
  run<T extends RecordRow>(action: Action<T>, record: T, target?: ActionTarget<T>): Promise<boolean>;
  async run<T extends RecordRow>(action: Action<T>, record?: T, target?: ActionTarget<T>): Promise<boolean> {
    const lock: Lock = { id: record?.id, apart: action.apart };
    if (this.on(lock.id).some(({ apart }) => apart === lock.apart)) return false;
    this.locks.update((locks) => [...locks, lock]);
    const done = await this.steps(action, record!, target);
    this.locks.update((locks) => locks.filter((other) => other !== lock));
    // Also after a failure: the server may have done its part, where only its answer was lost, or others have theirs.
    if (done !== undefined && target && !action.apart) this.changes.tell(target.table.model, record!.id);
    return !!done;
  }

  /** What runs on a record. */
  on(id: unknown): readonly Lock[] {
    return this.locks().filter((lock) => lock.id === id);
  }

  /** Whether the action has succeeded; undefined where the user has thought better of it. */
  private async steps<T>(action: Action<T>, record: T, target?: ActionTarget<T>): Promise<boolean | undefined> {
    const isStillHere = this.navigator.here();
    const { session } = this.odoo;
    try {
      const question = this.questionOf(action, record);
      const asked = [question, action.subject?.(record)].filter(Boolean).join('\n');
      if (question && !(await this.confirm.ask(asked, answersTo(action)))) return undefined;
      const chosen = action.before ? await action.before(record) : true;
      if (chosen === false || chosen === undefined) return undefined;
      endWith(session);
      // What one agrees to is what one has seen.
      const isBound = (question || action.before) && !action.apart;
      if (isBound && target?.isAsSeen && !(await this.loading.during(target.isAsSeen(record)))) {
        this.loading.showText(this.translate('COMUN_CHANGED_SINCE'));
        return false;
      }
      const running = action.run(record, chosen);
      const result = await (action.quiet ? running : this.loading.during(running));
      // Others see it go.
      if (action.destroys) this.spoken.say(this.translate('COMUN_REMOVED'), action.subject?.(record));
      if (isStillHere() && target?.isAskedFor?.(record) !== false) await action.leave?.(result, record);
      return true;
    } catch (failure) {
      this.loading.showError(failure);
      return false;
    }
  }

  private questionOf<T>({ asks, question, label, atOnce }: Action<T>, record: T): string | undefined {
    if (asks) return asks(record);
    if (question) return this.translate(question);
    return label && !atOnce ? `${this.translate(label)}?` : undefined;
  }
}

/** A runner of the caller's own. */
export const injectActionRunner = (): ActionRunner => new ActionRunner();
