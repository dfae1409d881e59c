/*
 * Ties a text box to a draft that `WallCommentsService` keeps for a post and, where there is one,
 * the comment being answered. Enter and the send method lead to the same call, which names the
 * post and the comment but not the text. After a successful send the result is spoken and the
 * parent is told through `sent`.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import type { Users } from '@core/database/users';
import { Spoken } from '@core/dialogs/spoken';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { isComposing } from '@core/tools/input-method';
import { WallCommentsService } from '@data/wall/wall-comments.service';
import type { WallComment, WallPost } from '@data/wall/wall.models';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { userPicture } from '@ui/basics/picture/user-picture';
import { OnPostDirective } from './on-post.directive';

/** Where a comment on a post, or an answer to one, is written and sent. */
@Component({
  selector: 'comment-box',
  imports: [IconComponent, OnPostDirective, TranslatePipe],
  templateUrl: './comment-box.component.html',
  styleUrl: './comment-box.component.css',
})
export class CommentBoxComponent {
  private readonly comments = inject(WallCommentsService);
  private readonly spoken = inject(Spoken);
  private readonly translate = injectTranslate();

  readonly post = input.required<WallPost>();
  /** The comment to answer; the post itself when missing. */
  readonly answered = input<WallComment>();
  readonly user = input.required<Users>();
  readonly rows = input(1);
  readonly sent = output();

  /**
   * Looked up again when either input changes; `send` has to get the same pair.
   */
  protected readonly draft = computed(() => this.comments.draft(this.post(), this.answered()));
  protected readonly picture = computed(() => userPicture(this.user()));

  protected onEnter(event: Event): void {
    // While an input method is composing, Enter belongs to the word being chosen and must not send
    // the comment.
    if (isComposing(event as KeyboardEvent)) return;
    event.preventDefault();
    void this.eventSendComment();
  }

  protected async eventSendComment(): Promise<void> {
    // A send that did not succeed stops here, so nothing is announced and `sent` stays silent.
    if (!(await this.comments.send(this.post(), this.answered()))) return;
    this.spoken.say(this.translate('WALL_COMMENT_SENT'));
    this.sent.emit();
  }
}
