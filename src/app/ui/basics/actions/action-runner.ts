import { computed, inject, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { ConfirmService } from '../confirm/confirm.service';
import { injectTranslate } from '../filters/translate';

/** Something that the user has the server do. Its steps run in the order in which they stand here. */
export interface Action<T = void> {
  /** Asked first: a translation key. */
  question?: string;
  /** The key of the button that agrees; "COMUN_BTN_OK" when missing. */
  agree?: string;
  /** The key of the question's heading; "COMUN_BTN_CONFIRM" when missing. */
  heading?: string;
  /** A test or a choice. False or undefined ends the action; anything else, null too, is handed to `run`. */
  before?(record: T): unknown;
  /** Runs without the overlay. */
  quiet?: boolean;
  /** Has succeeded unless it rejects; a rejection shows the error dialog. */
  run(record: T, chosen: unknown): Promise<unknown>;

  // A success reads the record again, unless one of these four says otherwise.
  /** The values that the record has now. */
  patch?(record: T, chosen: unknown): Partial<T>;
  /** The record leaves its list. */
  removes?: boolean;
  /** Goes to another screen with what `run` gave; not called once the user has left this one. */
  leave?(result: unknown, record: T): unknown;
  changesNothing?: boolean;
}

/** What shows the records on which actions run. */
export interface ActionTarget<T> {
  reload(): Promise<void>;
  patch(record: T, values: Partial<T>): void;
  remove?(record: T): void;
}

/** What an action needs of its screen. */
export interface ActionScreen {
  loading: Pick<LoadingService, 'during' | 'showError'>;
  ask(question: string, agree?: string, heading?: string): Promise<boolean>;
  here(): () => boolean;
}

/** Runs the actions of a screen: one at a time on each record, and on the record on which it was tapped. */
export class ActionRunner {
  private readonly locked = signal<readonly unknown[]>([]);
  readonly isBusy = computed(() => this.locked().length > 0);

  constructor(private readonly screen: ActionScreen) {}

  /** Whether the action has run and succeeded. Never rejects. */
  run(action: Action): Promise<boolean>;
  run<T>(action: Action<T>, record: T, target?: ActionTarget<T>): Promise<boolean>;
  async run<T>(action: Action<T>, record?: T, target?: ActionTarget<T>): Promise<boolean> {
    const lock = (record as { id?: unknown } | undefined)?.id;
    if (this.locked().includes(lock)) return false;
    this.locked.update((locks) => [...locks, lock]);
    try {
      return await this.steps(action, record as T, target);
    } catch (failure) {
      this.screen.loading.showError(failure);
      return false;
    } finally {
      this.locked.update((locks) => locks.filter((other) => other !== lock));
    }
  }

  private async steps<T>(action: Action<T>, record: T, target?: ActionTarget<T>): Promise<boolean> {
    const isStillHere = this.screen.here();
    if (action.question && !(await this.screen.ask(action.question, action.agree, action.heading))) return false;
    const chosen = action.before ? await action.before(record) : true;
    if (chosen === false || chosen === undefined) return false;
    const running = action.run(record, chosen);
    const result = await (action.quiet ? running : this.screen.loading.during(running));

    if (action.patch) target?.patch(record, action.patch(record, chosen));
    if (action.removes) target?.remove?.(record);
    // A screen that was left reads again when it is returned to.
    if (!isStillHere()) return true;
    if (action.leave) await action.leave(result, record);
    else if (!action.patch && !action.removes && !action.changesNothing) await target?.reload();
    return true;
  }
}

/** A runner of the caller's own. */
export function injectActionRunner(): ActionRunner {
  const confirm = inject(ConfirmService);
  const navigator = inject(NavigatorService);
  const translate = injectTranslate();
  return new ActionRunner({
    loading: inject(LoadingService),
    ask: (question, agree, heading) => confirm.ask(translate(question), agree, heading),
    here: () => navigator.here(),
  });
}
