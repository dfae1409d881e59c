import { Component, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import type { Users } from '@core/database/users';
import { TranslatePipe } from '@core/i18n/translate';
import { SocialActionsService } from '@data/directory/social-actions.service';
import { live } from '@data/live-record';
import { type VoteType, WallDataService } from '@data/wall/wall-data.service';
import type { WallPost } from '@data/wall/wall.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { HtmlViewComponent } from '@ui/basics/html-view/html-view.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { CommentBoxComponent } from './comment-box.component';
import { OnPostDirective } from './on-post.directive';
import { PostPicturesComponent } from './post-pictures.component';
import { PostSkeletonComponent } from './post-skeleton.component';
import { WallCommentComponent } from './wall-comment.component';

let turns: Promise<unknown> = Promise.resolve();

/** One post a frame: a page of them drawn at once would hold up the finger that scrolls. */
function turnToDraw(): Promise<unknown> {
  turns = turns.then(() => new Promise(requestAnimationFrame));
  return turns;
}

/** A post as every feed shows it. What stands inside the tag goes to the end of its head. */
@Component({
  selector: 'wall-post',
  imports: [
    CommentBoxComponent,
    DateMultiFormatPipe,
    HtmlViewComponent,
    IconComponent,
    InsteadDirective,
    OnPostDirective,
    PostPicturesComponent,
    PostSkeletonComponent,
    TranslatePipe,
    WallCommentComponent,
  ],
  templateUrl: './wall-post.component.html',
  styleUrls: ['../../../../theme/velquin/item-list.css', './wall-post.component.css'],
  host: { role: 'article' },
})
export class WallPostComponent {
  private readonly router = inject(Router);
  protected readonly social = inject(SocialActionsService);
  protected readonly wall = inject(WallDataService);

  readonly post = input.required<WallPost>();
  readonly user = input.required<Users>();
  /** On a profile, votes wait for the server's answer. */
  readonly kind = input<'post' | 'profilePost'>('post');

  protected readonly live = live;
  protected readonly isDrawn = signal(false);

  constructor() {
    void turnToDraw().then(() => this.isDrawn.set(true));
  }

  protected vote(type: VoteType): void {
    void this.social.vote(this.kind(), this.post(), type);
  }

  protected onClick_comments(): void {
    void this.router.navigateByUrl('/app/wall/comment', { state: { data: this.post(), user: this.user() } });
  }
}
