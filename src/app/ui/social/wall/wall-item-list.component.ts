import { Component, computed, DestroyRef, inject, input, model, output, signal } from '@angular/core';
import { Users } from '@core/database/users';
import { TranslatePipe } from '@core/i18n/translate';
import { onChange, onShowing } from '@core/navigation/page-life';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { Newest } from '@core/tools/newest';
import { WallFeed } from '@data/wall/wall-feed';
import type { WallPost } from '@data/wall/wall.models';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { PostSkeletonComponent } from './post-skeleton.component';
import { PublishEntryComponent } from './publish-entry.component';
import { WallPostComponent } from './wall-post.component';

/** Posts that are shown before "see more". */
const MAX_TO_SEE = 5;

/** The signed-in user's own posts, as a part of a profile. */
@Component({
  selector: 'wall-item-list',
  imports: [
    InfoBoxComponent,
    PostSkeletonComponent,
    PublishEntryComponent,
    ReadFailureComponent,
    TranslatePipe,
    WallPostComponent,
  ],
  templateUrl: './wall-item-list.component.html',
  styleUrls: ['../../../../theme/velquin/item-list.css', './wall-item-list.component.css'],
})
export class WallItemListComponent {
  private readonly users = inject(UsersService);

  /** @public The record on whose profile the panel stands; the posts are the user's own on all of them. */
  readonly superdata = input<object>();
  /** Shows the first posts only, until the user asks for the others. */
  readonly accordeon = input(false);
  readonly showLoading = input(false);
  readonly hasLoadList = model(false);
  readonly datas = model<readonly WallPost[]>([]);
  readonly itemClicked = output<WallPost>();

  protected readonly user = signal(new Users(0, ''));
  protected readonly feed = new WallFeed(inject(OdooProvider), () => [['author_id', '=', this.user().partner_id]]);
  /** The first of the two reads; the feed tells of the second. */
  protected readonly isReadingUser = signal(false);
  protected readonly seeMore = signal(true);
  protected readonly canToggle = computed(() => this.accordeon() && this.datas().length > MAX_TO_SEE);
  protected readonly items = computed(() =>
    this.canToggle() && this.seeMore() ? this.datas().slice(0, MAX_TO_SEE) : this.datas(),
  );
  private readonly loads = new Newest();

  constructor() {
    onShowing(() => void this.init());
    onChange(
      (change) => this.feed.hears(change),
      () => this.init(),
    );
    inject(DestroyRef).onDestroy(() => this.loads.start());
  }

  /** At a return it reads behind what is shown, which stays where that fails, under a word of it. */
  protected async init(): Promise<void> {
    const isNewest = this.loads.start();
    this.isReadingUser.set(true);
    const user = await this.users.getUser().catch(() => undefined);
    this.isReadingUser.set(false);
    if (!user || !isNewest()) return;
    this.user.set(user);
    await this.feed.reload().catch((failure) => this.feed.failed.set({ failure }));
    if (!isNewest()) return;
    this.datas.set(this.feed.records());
    this.hasLoadList.set(true);
  }

  protected changeAccordeon(): void {
    this.seeMore.update((isShort) => !isShort);
  }
}
