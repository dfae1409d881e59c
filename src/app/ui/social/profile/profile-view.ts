import { computed, inject, type Signal } from '@angular/core';
import { Router } from '@angular/router';
import type { Loadable } from '@core/tools/loadable';
import { ShownRecord } from '@ui/records/record-view/shown-record';
import type { ProfileTable } from './profile-table';

/** What every profile does beside showing its record: it asks what the user may do there, and has a way out. */
export class ProfileView<T extends { id: number }> extends ShownRecord<T, ProfileTable<T>> {
  private readonly router = inject(Router);

  /** A question about the record shown: no until its own answer comes. One that fails changes nothing. */
  check(ask: (record: T) => Promise<boolean>): Signal<boolean> {
    const answer: Loadable<boolean> = this.related((record) =>
      ask(record).catch((failure) => {
        console.error(failure);
        return !!answer.value();
      }),
    );
    return computed(() => !!answer.value());
  }

  protected override read(id: number): Promise<T | undefined> {
    return this.table.read(id);
  }

  protected override fail(failure: unknown): void {
    const { failsTo, tellsFailure } = this.table;
    const staysShown = this.shownId() === this.id();
    const address = !staysShown && this.isShown() && failsTo?.();
    if (!address) return super.fail(failure);
    if (tellsFailure) this.loading.showError(failure);
    this.giveWayTo(address);
  }

  /** The list that led here is still there, as it was left. */
  private giveWayTo(address: string): void {
    if (this.navigator.getDefaultHref().startsWith(address)) this.navigator.onClick_BeforePage();
    else void this.router.navigateByUrl(address, { replaceUrl: true });
  }
}
