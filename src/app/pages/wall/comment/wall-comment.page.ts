/*
 * Shows one post with its comments. The opening screen hands over the record, which becomes the
 * only entry of the page's own feed; post is derived from that feed, and a reload then asks the
 * server for the same id. The id has to be set before the reload, since the feed's domain reads
 * it.
 */
import { NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, computed, inject, Injector, signal, viewChild } from '@angular/core';
import { Users } from '@core/database/users';
import { TranslatePipe } from '@core/i18n/translate';
import { keepAsLeft, onShowing } from '@core/navigation/page-life';
import { OdooProvider } from '@core/server/odoo.provider';
import { live } from '@data/live-record';
import { type CommentDraft, WallCommentsService } from '@data/wall/wall-comments.service';
import { WallFeed } from '@data/wall/wall-feed';
import type { WallPost } from '@data/wall/wall.models';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { CommentBoxComponent } from '@ui/social/wall/comment-box.component';
import { WallCommentComponent } from '@ui/social/wall/wall-comment.component';

/**
 * The comments on a post, with two levels of answers. It shows the very record of the screen that opened it, and reads
 * it again behind that.
 */
@Component({
  selector: 'app-wall-comment',
  imports: [
    CommentBoxComponent,
    InfoBoxComponent,
    IonContent,
    IonFooter,
    NgTemplateOutlet,
    PageHeaderComponent,
    ReadFailureComponent,
    TranslatePipe,
    WallCommentComponent,
  ],
  templateUrl: './wall-comment.page.html',
  styleUrl: './wall-comment.page.css',
})
export class WallCommentPage {
  /**
   * afterNextRender needs an injector when called from an event handler, outside construction.
   */
  private readonly injector = inject(Injector);
  protected readonly drafts = inject(WallCommentsService);

  private id?: number;
  /**
   * The domain is a function, so it takes the id of the moment and not the undefined one of
   * construction.
   */
  protected readonly feed = new WallFeed(inject(OdooProvider), () => [['id', '=', this.id]]);
  /**
   * Undefined as long as the feed has no record.
   */
  protected readonly post = computed(() => this.feed.records()[0]);
  protected readonly user = signal(new Users(0, ''));
  /**
   * Reading it before the view exists would throw, so it is read only after a render.
   */
  private readonly content = viewChild.required(IonContent);

  /**
   * A template reaches only members of its class, so the import is passed on as a field.
   */
  protected readonly live = live;

  constructor() {
    // A reload brings no more than that.
    const left = keepAsLeft('post', () => this.id);
    // Without data the records stay as they are, and only the id and the reload are seen to.
    onShowing(({ data, user } = {}) => {
      if (data) {
        this.feed.records.set([data as WallPost]);
        this.user.set((user as Users | undefined) ?? new Users(0, ''));
      }
      // The post on screen comes first, then the id known from before, then the one kept from the
      // last visit. After a browser reload the first two are missing, so the third decides.
      this.id = this.post()?.id ?? this.id ?? left();
      if (this.id) this.feed.reload().catch((error) => console.error(error));
    });
  }

  /** Opens or closes the answer box of a comment. */
  protected showCommentForm({ sendForm }: CommentDraft, { target }: Event): void {
    // Flips the signal at once, but the box itself comes or goes only with the next render.
    sendForm.update((isOpen) => !isOpen);
    const thread = (target as HTMLElement).closest('li');
    // Looks only at the box directly under this comment, as the answers nested in the same item
    // may have boxes of their own. After closing there is none to find, and nothing happens.
    const write = () => thread?.querySelector<HTMLElement>(':scope > comment-box textarea')?.focus();
    afterNextRender(write, { injector: this.injector });
  }

  protected showNewest(): void {
    // Waits for the render, since a new comment adds its height only then and an earlier scroll
    // would stop short of it.
    afterNextRender(() => void this.content().scrollToBottom(), { injector: this.injector });
  }
}
