import { Directive, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Users } from '@core/database/users';
import { LoadingService } from '@core/dialogs/loading.service';
import { injectIsShown, onShowing } from '@core/navigation/page-life';
import { UsersService } from '@core/session/users.service';
import { Loadable, type Reading } from '@core/tools/loadable';
import { Newest } from '@core/tools/newest';
import { CurrentGroupService } from '@data/directory/current-group.service';

/**
 * A screen under the switch of the current group. It loads at each opening and after each switch, also one made in the
 * side menu above it, and at a return behind what is shown; of loads that overlap the newest counts.
 */
@Directive()
export abstract class CurrentGroupPage<V> {
  protected readonly currentGroup = inject(CurrentGroupService);
  protected readonly users = inject(UsersService);
  protected readonly loading = inject(LoadingService);

  protected readonly content = new Loadable<V>();
  /** Whose rights count; they may differ from group to group. */
  protected readonly user = signal<Users | undefined>(undefined);

  private readonly loads = new Newest();
  private readonly isShown = injectIsShown();

  constructor() {
    onShowing((opened) => this.init(!opened));
    this.currentGroup.switched.pipe(takeUntilDestroyed()).subscribe(() => {
      if (this.isShown()) this.afterSwitch();
    });
  }

  protected abstract init(isReturn?: boolean): void;

  protected afterSwitch(): void {
    this.init();
  }

  /** Reads under the overlay, or behind what is shown; the user's rights come beside it, and fail in silence. */
  protected async load(reading: Reading<V>, isBehind = false): Promise<void> {
    const isNewest = this.loads.start();
    this.users.getUser(true).then((user) => isNewest() && this.user.set(user), console.error);
    await (isBehind ? this.content.renew(reading) : this.loading.during(this.content.load(reading)));
    if (!isBehind && isNewest() && this.content.state() === 'failed' && this.isShown())
      this.loading.showError(this.content.failure());
  }
}
