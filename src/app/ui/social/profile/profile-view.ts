import { computed, type Signal } from '@angular/core';
import type { Loadable } from '@core/tools/loadable';
import { type RecordScreen, ShownRecord } from '@ui/records/record-view/shown-record';
import type { ProfileTable } from './profile-table';

/** What a profile needs of its screen. */
export interface ProfileScreen extends RecordScreen {
  /** Opens another screen in place of this one. */
  giveWayTo(address: string): void;
}

/** What every profile does beside showing its record: it asks what the user may do there, and has a way out. */
export class ProfileView<T extends { id: number }> extends ShownRecord<T, ProfileTable<T>> {
  constructor(
    tableOf: () => ProfileTable<T>,
    private readonly profile: ProfileScreen,
  ) {
    super(tableOf, profile);
  }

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
    const isMissing = failure === undefined;
    const staysShown = !isMissing && this.shownId() === this.id();
    const address = !staysShown && this.profile.isShown() && failsTo?.(isMissing);
    if (!address) return super.fail(failure);
    if (tellsFailure) this.profile.loading.showError(failure);
    this.profile.giveWayTo(address);
  }
}
