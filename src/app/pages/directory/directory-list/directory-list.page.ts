import { Directive, effect, inject, signal, type Type, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { ownPath } from '@core/navigation/directions';
import { injectIsShown, keepAsLeft, onChange, onShowing } from '@core/navigation/page-life';
import { ownScope } from '@core/navigation/scope';
import type { DirectoryChoices, DirectoryList } from '@data/directory/directory-list';
import { Drafts } from '@data/drafts';
import { holdPlace } from '@ui/lists/hold-place';
import type { AdvancedFilterConfig } from '@ui/lists/list-toolbar/filter-page/advanced-filter';
import type { CardList } from '@ui/social/cards/frame/card-list';
import type { DirectoryScreen } from './directory-screen';

/** What is set above a list. */
interface Settings {
  choices?: DirectoryChoices;
  filterStatus?: AdvancedFilterConfig;
}

/**
 * A list of the directory. A subclass gives the list, its card list and the screen's table, and shows
 * `<directory-list [page]="this" />`. An opening reads the list anew; a return reads behind what is shown.
 */
@Directive()
export abstract class DirectoryListPage<T extends { id: number }> {
  private readonly loading = inject(LoadingService);
  private readonly router = inject(Router);

  abstract readonly list: DirectoryList<T>;
  abstract readonly cards: Type<CardList<T>>;
  abstract readonly screen: DirectoryScreen;

  /** The advanced filter in words. */
  readonly filterStatus = signal<AdvancedFilterConfig>({ filters: [] });

  /** A look at another tab ends the page, but not this: it ends with the stay. */
  private readonly kept = inject(Drafts).of<{ settings: Settings }>(ownPath(this.router), () => ({ settings: {} }));
  private readonly isScoped = !!ownScope(this.router);
  private readonly isShown = injectIsShown();

  constructor() {
    const left = keepAsLeft('settings', () => this.settings());
    const held = holdPlace('[data-rows], [role=article]', () => [this.list]);
    onShowing((opened) => {
      if (!opened) return void this.renew();
      this.open(left() ?? this.kept.settings, held()[0]);
    });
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

  choose(change: Partial<DirectoryChoices>, least = 0): void {
    void this.list.choose(change, least);
    if (!this.isScoped) this.kept.settings = this.settings();
  }

  private open({ choices = this.list.choices(), filterStatus = this.filterStatus() }: Settings, held?: number): void {
    this.filterStatus.set(filterStatus);
    this.choose(choices, held);
  }

  private settings(): Settings {
    return { choices: this.list.choices(), filterStatus: this.filterStatus() };
  }

  private renew(): Promise<void> {
    return this.list.reload().catch((error) => console.error(error));
  }
}
