import { computed, inject, Injectable, signal } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair, Pair } from '@core/server/types';
import { type Observable, Subject } from 'rxjs';

/** The id of one of the user's memberships, never of a group, with its group's name. */
export type Membership = IdNamePair;

interface SessionInfo {
  user_generic_groups?: { current_generic_group?: Pair; allowed_generic_group?: Membership[] | false };
}

/** The group in whose name the user acts, and those that they may switch to. Forgotten when the session ends. */
@Injectable({ providedIn: 'root' })
export class CurrentGroupService {
  private readonly odoo = inject(OdooProvider);

  private readonly confirmed = signal<Membership | undefined>(undefined);
  /** The last choice, until the server has answered it. */
  private readonly wanted = signal<{ membership: Membership } | undefined>(undefined);
  private readonly allowed = signal<readonly Membership[]>([]);
  /** Ends, never with a failure, when the last switch has. */
  private switches: Promise<unknown> = Promise.resolve();
  private readonly held = new Subject<Membership>();

  /** A choice counts at once; a refused one gives way to the server's group again. */
  readonly current_generic_group = computed(() => this.wanted()?.membership ?? this.confirmed());
  readonly allowed_generic_group = this.allowed.asReadonly();
  /** The server has accepted the last choice, wherever it was made. */
  readonly switched: Observable<Membership> = this.held;

  /** Asks the server for both, after the switches that run; what its reply lacks stays as it was. */
  async refresh(): Promise<void> {
    const session = this.followSession();
    const { switches } = this;
    await switches;
    if (session.aborted) return;
    const info = await this.odoo.sendRequest<SessionInfo>('/web/session/get_session_info', {});
    const { current_generic_group: current, allowed_generic_group: allowed } = info.user_generic_groups ?? {};
    if (current && switches === this.switches) this.confirmed.set(current);
    if (allowed) this.allowed.set(allowed);
  }

  /**
   * Switches go out one after the other, so that the last one chosen holds on the server too. That one gives true, or
   * rejects with the refusal; one that a later choice or a sign-out has overtaken gives false.
   */
  switchTo(membership: Membership): Promise<boolean> {
    this.followSession();
    const choice = { membership };
    const isLast = () => this.wanted() === choice;
    this.wanted.set(choice);
    const switching = this.switches.then(async () => {
      try {
        if (isLast()) await this.send(membership);
        if (isLast()) this.held.next(membership);
        return isLast();
      } catch (refusal) {
        if (isLast()) throw refusal;
        return false;
      } finally {
        if (isLast()) this.wanted.set(undefined);
      }
    });
    this.switches = switching.catch(() => undefined);
    return switching;
  }

  private async send(membership: Membership): Promise<void> {
    await this.odoo.call('res.users', 'change_current_generic_group', [[this.odoo.getContext().uid], membership[0]]);
    this.confirmed.set(membership);
  }

  private followSession(): AbortSignal {
    const { session } = this.odoo;
    session.addEventListener('abort', this.forget);
    return session;
  }

  private readonly forget = (): void => {
    this.confirmed.set(undefined);
    this.wanted.set(undefined);
    this.allowed.set([]);
    this.switches = Promise.resolve();
  };
}
