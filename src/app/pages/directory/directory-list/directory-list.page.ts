import { Directive, effect, inject, type Type, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { ownPath } from '@core/navigation/directions';
import { injectIsShown, onChange, onShowing } from '@core/navigation/page-life';
import { ownScope } from '@core/navigation/scope';
import { OdooProvider } from '@core/server/odoo.provider';
import type { DirectoryChoices, DirectoryList } from '@data/directory/directory-list';
import type { CardList } from '@ui/social/cards/frame/card-list';
import type { DirectoryScreen } from './directory-screen';

/** What each user has set above each list. A look at another tab ends the list's page, but not this. */
const kept = new Map<string, DirectoryChoices>();

/**
 * A list of the directory. A subclass gives the list, its card list and the screen's table, and shows
 * `<directory-list [page]="this" />`. An opening reads the list anew; a return reads behind what is shown.
 */
@Directive()
export abstract class DirectoryListPage<T extends { id: number }> {
  private readonly loading = inject(LoadingService);
  private readonly router = inject(Router);
  private readonly odoo = inject(OdooProvider);

  abstract readonly list: DirectoryList<T>;
  abstract readonly cards: Type<CardList<T>>;
  abstract readonly screen: DirectoryScreen;

  private readonly path = ownPath(this.router);
  private readonly isScoped = !!ownScope(this.router);
  private readonly isShown = injectIsShown();

  constructor() {
    onShowing((opened) => (opened ? this.open() : void this.renew()));
    onChange(
      (change) => this.list.hears(change),
      () => this.renew(),
    );
    // Who has gone on to another screen finds the failure in the list, later.
    effect(() => {
      const failed = this.list.failed();
      untracked(() => failed && this.isShown() && this.loading.showError(failed.failure));
    });
  }

  choose(change: Partial<DirectoryChoices>): void {
    void this.list.choose(change);
    if (!this.isScoped) kept.set(this.key(), this.list.choices());
  }

  private open(): void {
    this.choose(kept.get(this.key()) ?? {});
  }

  private key(): string {
    return `${this.odoo.getContext().uid} ${this.path}`;
  }

  private renew(): Promise<void> {
    return this.list.reload().catch((error) => console.error(error));
  }
}
