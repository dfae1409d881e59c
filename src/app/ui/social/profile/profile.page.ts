import { Directive, effect, signal } from '@angular/core';
import { painted } from '@core/tools/painted';
import { ShownRecordPage } from '@ui/records/record-view/shown-record.page';
import type { ProfileTable } from './profile-table';
import { ProfileView } from './profile-view';

/** A screen that shows one record of the network. A subclass gives the table, and shows `<profile-frame [view]>`. */
@Directive()
export abstract class ProfilePage<T extends { id: number }> extends ShownRecordPage<T> {
  protected abstract readonly table: ProfileTable<T>;

  readonly view = new ProfileView<T>(() => this.table);
  /** The first record's head is on the screen. Card lists wait for this: drawn with it, they would hold it back. */
  protected readonly isHeadPainted = signal(false);

  constructor() {
    super();
    effect(() => {
      if (this.view.shownId()) void painted().then(() => this.isHeadPainted.set(true));
    });
  }
}
