/*
 * Shows the wall's posts, or the single post that a link names, and keeps them up to date. Showing
 * the page, pulling it and a change heard from elsewhere all lead to a new reading of one
 * WallFeed, whose filter follows isAlone. Pulling and changes first leave the single post through
 * showAll; merely showing the page doesn't. The user comes from the device's record first and is
 * then replaced by what getUser gives.
 */
import { Component, computed, effect, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { Users } from '@core/database/users';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe } from '@core/i18n/translate';
import { NavigatorService } from '@core/navigation/navigator.service';
import { onChange, onShowing } from '@core/navigation/page-life';
import { idOf, type Scoped } from '@core/navigation/scope';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { WallFeed } from '@data/wall/wall-feed';
import type { WallPost } from '@data/wall/wall.models';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { HeaderButtonsComponent } from '@ui/basics/header/header-buttons.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { loadCleaner } from '@ui/basics/html-view/html-view.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { holdPlace } from '@ui/lists/hold-place';
import { NextPageComponent } from '@ui/lists/next-page/next-page.component';
import { PulledDirective } from '@ui/lists/refresher/pulled.directive';
import { OnPostDirective } from '@ui/social/wall/on-post.directive';
import { PostSkeletonComponent } from '@ui/social/wall/post-skeleton.component';
import { PublishEntryComponent } from '@ui/social/wall/publish-entry.component';
import { WallPostComponent } from '@ui/social/wall/wall-post.component';

const SCROLL_MS = 240;

/** The start page: what the members publish. A link to a post shows that one alone. */
@Component({
  selector: 'app-wall-list',
  imports: [
    HeaderButtonsComponent,
    IconComponent,
    InfoBoxComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    NextPageComponent,
    OnPostDirective,
    PageHeaderComponent,
    PostSkeletonComponent,
    PublishEntryComponent,
    PulledDirective,
    TranslatePipe,
    WallPostComponent,
  ],
  templateUrl: './wall-list.page.html',
  styleUrls: ['../../../../theme/velquin/item-list.css', './wall-list.page.css'],
})
export class WallListPage implements Scoped<'/app/wall/wall-list'> {
  private readonly router = inject(Router);
  private readonly users = inject(UsersService);
  private readonly navigator = inject(NavigatorService);
  private readonly loading = inject(LoadingService);
  private readonly sheets = inject(SheetService);

  /** A post that a link names. */
  readonly specific = input(undefined, { transform: idOf });

  /** That post is shown alone, until the wall is pulled or changed. */
  private readonly isAlone = linkedSignal(() => !!this.specific());
  /**
   * The filter is a function, so the feed can ask for it anew: a link to post 42 gives [['id',
   * '=', 42]], and the whole wall gives an empty filter.
   */
  protected readonly feed = new WallFeed(inject(OdooProvider), () =>
    this.isAlone() ? [['id', '=', this.specific()]] : [],
  );
  private readonly held = holdPlace('wall-post', () => [this.feed]);
  protected readonly user = signal(new Users(0, ''));
  /**
   * An empty wall is no error; only a linked post that can't be found is.
   */
  protected readonly show404 = computed(() => this.feed.isEmpty() && this.isAlone());
  private readonly content = viewChild.required(IonContent);
  /**
   * True between the end of entering and the end of leaving. It tells enter whether the page was
   * already on screen.
   */
  private isShown = false;

  constructor() {
    // Starts loading early and isn't waited for, so the page doesn't depend on it to appear.
    void loadCleaner();
    // The sign-in may take its time on a poor line.
    void this.showKnownUser();
    onShowing((opened) => this.enter(!!opened));
    // The change may concern a post other than the linked one, so the whole wall is restored
    // before it is read again.
    onChange(
      (change) => this.feed.hears(change),
      () => {
        this.showAll();
        return this.feed.reload().catch((failure) => this.loading.showError(failure));
      },
    );
    this.startAboveNewPosts();
  }

  ionViewDidEnter(): void {
    this.isShown = true;
  }

  ionViewDidLeave(): void {
    this.isShown = false;
  }

  refresh(): Promise<unknown> {
    this.showAll();
    // The result follows the feed alone in case of failure, since readUser turns its own into
    // undefined.
    return Promise.all([this.feed.refresh(), this.readUser(true)]);
  }

  protected onClick_whatdoyouwant(): void {
    void this.router.navigateByUrl('/app/network-orders/network-order-add');
  }

  protected onClick_dataOption(event: Event, { id, author_id }: WallPost): void {
    const load = () => import('../post-menu/wall-item-menu.component').then((m) => m.WallItemMenuComponent);
    // The menu compares the author with the user known at the moment of the tap.
    void this.sheets.openMenu(event, load, { dataId: id, iamAutor: author_id === this.user().partner_id });
  }

  protected onClick_Back(): void {
    this.navigator.onClick_BeforePage();
  }

  /** The address may have been asked for again while it is shown, by the tab. */
  private enter(isOpened: boolean): void {
    // On a first opening isShown is still false and nothing scrolls. Opening the address again
    // while the page is on screen takes the reader back to the top.
    if (isOpened && this.isShown) void this.content().scrollToTop(SCROLL_MS);
    // The held place goes along with the reading. A failure is only logged here, whereas one after
    // a heard change is shown to the user.
    this.feed.reload(this.held()[0]).catch((error) => console.error(error));
    void this.readUser();
  }

  private showAll(): void {
    // On the whole wall this does nothing, so a pull doesn't empty the posts already shown.
    if (!this.isAlone()) return;
    // Must come before the next reading, which takes its filter from this signal. A link to a
    // different post makes the signal true again, because it is linked to specific.
    this.isAlone.set(false);
    this.feed.clear();
  }

  /** Where more posts have come than were held, none is left that could keep the place. */
  private startAboveNewPosts(): void {
    // The ids of the previous run, kept outside the effect. If 5, 4, 3 give way to 9, 8, 7, none
    // is shared and the page scrolls to the top; if they give way to 6, 5, 4, the place is kept.
    let held = new Set<number>();
    effect(() => {
      const ids = this.feed.records().map(({ id }) => id);
      // Both lists must have posts: the first reading has nothing to compare with, and a cleared
      // feed is no new set of posts.
      if (held.size && ids.length && !ids.some((id) => held.has(id))) void this.content().scrollToTop();
      held = new Set(ids);
    });
  }

  /** The record that the device holds. */
  private async showKnownUser(): Promise<void> {
    const known = await this.users.loadLocalUserInfo();
    // getUser may have answered while the device was being read; its user has a uid and must not
    // be overwritten by the older record.
    if (known && !this.user().uid) this.user.set(known);
  }

  private async readUser(isAnew = false): Promise<void> {
    // After a failure the user shown so far stays.
    const user = await this.users.getUser(isAnew).catch(() => undefined);
    if (user) this.user.set(user);
  }
}
