import { Component, ElementRef, inject, input, signal } from '@angular/core';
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

/** Posts that are still to be drawn. */
const waiting = new Map<Element, () => void>();

/**
 * One post a frame: a page of them drawn at once would hold up the finger that scrolls. What is nearest to the upper
 * edge comes first, so that the place to which one returns doesn't wait for all above it.
 */
function turnToDraw(post: Element): Promise<void> {
  if (!waiting.size) requestAnimationFrame(drawNext);
  return new Promise((draw) => waiting.set(post, draw));
}

function drawNext(): void {
  // One whose page is hidden or has ended is nowhere.
  const distance = (post: Element) => Math.abs(post.getClientRects()[0]?.top ?? Infinity);
  const next = [...waiting.keys()].reduce((nearest, post) => (distance(post) < distance(nearest) ? post : nearest));
  waiting.get(next)!();
  waiting.delete(next);
  if (waiting.size) requestAnimationFrame(drawNext);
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
    void turnToDraw(inject<ElementRef<Element>>(ElementRef).nativeElement).then(() => this.isDrawn.set(true));
  }

  protected vote(type: VoteType): void {
    void this.social.vote(this.kind(), this.post(), type);
  }

  protected onClick_comments(): void {
    void this.router.navigateByUrl('/app/wall/comment', { state: { data: this.post(), user: this.user() } });
  }
}
