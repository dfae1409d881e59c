import { NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, inject, Injector, signal, viewChild } from '@angular/core';
import { Users } from '@core/database/users';
import { TranslatePipe } from '@core/i18n/translate';
import { onShowing } from '@core/navigation/page-life';
import { live } from '@data/live-record';
import { type CommentDraft, WallCommentsService } from '@data/wall/wall-comments.service';
import type { WallPost } from '@data/wall/wall.models';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { CommentBoxComponent } from '@ui/social/wall/comment-box.component';
import { WallCommentComponent } from '@ui/social/wall/wall-comment.component';

/** The comments on a post, with two levels of answers. It shows the very record of the screen that opened it. */
@Component({
  selector: 'app-wall-comment',
  imports: [
    CommentBoxComponent,
    IonContent,
    IonFooter,
    NgTemplateOutlet,
    PageHeaderComponent,
    TranslatePipe,
    WallCommentComponent,
  ],
  templateUrl: './wall-comment.page.html',
  styleUrl: './wall-comment.page.css',
})
export class WallCommentPage {
  private readonly injector = inject(Injector);
  protected readonly drafts = inject(WallCommentsService);

  protected readonly post = signal<WallPost | undefined>(undefined);
  protected readonly user = signal(new Users(0, ''));
  private readonly content = viewChild.required(IonContent);

  protected readonly live = live;

  constructor() {
    onShowing(({ data, user } = {}) => {
      if (!data) return;
      this.post.set(data as WallPost);
      this.user.set((user as Users | undefined) ?? new Users(0, ''));
    });
  }

  /** Opens or closes the answer box of a comment. */
  protected showCommentForm({ sendForm }: CommentDraft, { target }: Event): void {
    sendForm.update((isOpen) => !isOpen);
    const thread = (target as HTMLElement).closest('li');
    const write = () => thread?.querySelector<HTMLElement>(':scope > comment-box textarea')?.focus();
    afterNextRender(write, { injector: this.injector });
  }

  protected showNewest(): void {
    afterNextRender(() => void this.content().scrollToBottom(), { injector: this.injector });
  }
}
