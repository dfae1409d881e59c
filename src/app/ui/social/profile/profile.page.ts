import { DestroyRef, Directive, effect, inject, input, type OnInit, signal } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { onChange } from '@core/navigation/on-change';
import { NavigatorService } from '@core/navigation/navigator.service';
import { onOwnAddress, onReturn } from '@core/navigation/on-return';
import { injectIsShown, injectOpeningState, type OpeningState } from '@core/navigation/showing';
import { onSignIn } from '@core/session/on-sign-in';
import { painted } from '@core/tools/painted';
import type { ProfileTable } from './profile-table';
import { ProfileView } from './profile-view';

/**
 * A screen that shows one record of the network. A subclass gives the table, and shows `<profile-frame [view]>`. Each
 * opening reads the address' record, wherever the pager has led; a return leaves all as it was.
 */
@Directive()
export abstract class ProfilePage<T extends { id: number }> implements OnInit {
  protected readonly router = inject(Router);
  private readonly loading = inject(LoadingService);
  protected readonly navigator = inject(NavigatorService);
  private readonly life = inject(DestroyRef);
  private readonly openingState = injectOpeningState();

  protected abstract readonly table: ProfileTable<T>;

  /** From the address. */
  readonly id = input<string>();

  protected readonly state = signal<OpeningState>({});
  /** The first record's head is on the screen. Card lists wait for this: drawn with it, they would hold it back. */
  protected readonly isHeadPainted = signal(false);

  private readonly isShown = injectIsShown();
  private made?: ProfileView<T>;
  /** The record has changed since it was read. */
  private isDue = false;

  constructor() {
    onReturn(() => this.enter(this.openingState()));
    // A card may lead to the address that is shown, while the pager has gone on to another record.
    onOwnAddress((navigation) => this.enter(navigation?.extras.state ?? {}));
    onSignIn(() => {
      if (this.view.failed()) void this.view.updateData();
    });
    effect(() => {
      if (this.view.shownId()) void painted().then(() => this.isHeadPainted.set(true));
    });
    onChange(
      ({ model, ids }) => {
        const isMine = model === this.table.model && ids.includes(this.view.id());
        this.isDue ||= isMine;
        return isMine;
      },
      () => this.renew(),
    );
  }

  /** Made at its first use: a base class is built before its subclass has a table. */
  protected get view(): ProfileView<T> {
    return (this.made ??= new ProfileView(this.table, {
      loading: this.loading,
      isShown: () => !this.life.destroyed && this.isShown(),
      giveWayTo: (address) => this.giveWayTo(address),
    }));
  }

  /** The read goes out while the page still slides in. */
  ngOnInit(): void {
    this.enter(this.openingState());
  }

  /** The list that led here is still there, as it was left. */
  private giveWayTo(address: string): void {
    if (this.navigator.getDefaultHref().startsWith(address)) this.navigator.onClick_BeforePage();
    else void this.router.navigateByUrl(address, { replaceUrl: true });
  }

  private enter(opened: OpeningState | undefined): void {
    if (opened) {
      this.state.set(opened);
      void this.view.open(Number.parseInt(this.id() ?? '0', 10), opened['itemsPages'] as number[] | undefined);
    } else if (this.isDue || this.table.readsAgain) {
      void this.renew();
    }
  }

  private renew(): Promise<void> {
    this.isDue = false;
    return this.view.reload();
  }
}
