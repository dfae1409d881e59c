import { Directive, inject, type OnInit, type Type } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { isShowing, ownPath } from '@core/navigation/directions';
import { onChange } from '@core/navigation/on-change';
import { onReturn } from '@core/navigation/on-return';
import { injectOpeningState } from '@core/navigation/showing';
import { onSignIn } from '@core/session/on-sign-in';
import type { DirectoryChoices, DirectoryList } from '@data/directory/directory-list';
import type { CardList } from '@ui/social/cards/frame/card-list';
import type { DirectoryScreen } from './directory-screen';
import { KeptChoices } from './kept-choices';

/**
 * A list of the directory. A subclass gives the list, its card list and the screen's table, and shows
 * `<directory-list [page]="this" />`. An opening reads the list anew; a return reads behind what is shown.
 */
@Directive()
export abstract class DirectoryListPage<T extends { id: number }> implements OnInit {
  private readonly loading = inject(LoadingService);
  private readonly router = inject(Router);
  private readonly openingState = injectOpeningState();
  private readonly kept = inject(KeptChoices);

  abstract readonly list: DirectoryList<T>;
  abstract readonly cards: Type<CardList<T>>;
  abstract readonly screen: DirectoryScreen;

  /** The record whose profile was opened last, or that has changed since. */
  opened?: T;
  private readonly path = ownPath(this.router);

  constructor() {
    // Also while the list is shown: its tab was tapped.
    onReturn(() => this.enter());
    onChange(
      ({ model, ids }) => {
        const isMine = model === this.screen.model;
        if (isMine) this.opened = this.list.records().find(({ id }) => ids.includes(id)) ?? this.opened;
        return isMine;
      },
      () => this.renew(),
    );
    onSignIn(() => {
      if (this.list.state() === 'failed') void this.tell(this.list.reload());
    });
  }

  ngOnInit(): void {
    this.enter();
  }

  choose(change: Partial<DirectoryChoices>): void {
    void this.tell(this.list.choose(change));
    const choices = this.list.choices();
    if (!choices.fixed) this.kept.keep(this.path, choices);
  }

  next(): void {
    void this.tell(this.list.next());
  }

  doRefresh(): Promise<void> {
    return this.tell(this.list.restart());
  }

  private enter(): void {
    if (this.openingState()) {
      const fixed = this.screen.fixed?.();
      this.choose({ ...(!fixed && this.kept.of(this.path)), fixed });
    } else void this.renew();
    this.opened = undefined;
  }

  private renew(): Promise<void> {
    return this.list.refresh(this.opened).catch((error) => console.error(error));
  }

  /** Who has gone on to another screen finds the failure in the list, later. */
  private async tell(reading: Promise<void>): Promise<void> {
    try {
      await reading;
    } catch (error) {
      if (isShowing(this.router, this.path)) this.loading.showError(error);
    }
  }
}
