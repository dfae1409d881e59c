import { inject, Injectable, signal } from '@angular/core';
import { isUnanswered } from '@core/server/failures';
import { UsersService } from '@core/session/users.service';
import { textOfHtml, wordsOf } from '@core/tools/plain-text';
import { Drafts } from '../drafts';
import { change } from '../live-record';
import { WallDataService } from './wall-data.service';
import type { WallComment, WallMessageReply, WallPost } from './wall.models';

/** A comment that is being written. */
export class CommentDraft {
  readonly text = signal('');
  /** The box of an answer is open. */
  readonly sendForm = signal(false);
  readonly isSending = signal(false);
  readonly hasFailed = signal(false);
  /** The highest id under the post when it left and no answer came: if it has arrived, it has a higher one. */
  lostAfter?: number;
}

/** Comments on posts and the answers to them. */
@Injectable({ providedIn: 'root' })
export class WallCommentsService {
  private readonly wall = inject(WallDataService);
  private readonly users = inject(UsersService);
  private readonly drafts = inject(Drafts);

  /** The same for each box under a post, or under the comment that is answered. */
  draft(post: WallPost, answered?: WallComment): CommentDraft {
    return this.drafts.of(`comment ${post.id} ${answered?.id}`, () => new CommentDraft());
  }

  /** Sends the draft as it was typed, unless it is empty, one at a time; whether it stands under the post now. */
  async send(post: WallPost, answered?: WallComment): Promise<boolean> {
    const draft = this.draft(post, answered);
    const text = draft.text();
    if (draft.isSending() || !text.trim()) return false;
    draft.isSending.set(true);
    draft.hasFailed.set(false);
    const newest = Math.max(0, ...all(post.messages).map(({ id }) => id));
    try {
      const lost = draft.lostAfter !== undefined && (await this.find(text, post.id, draft.lostAfter));
      add(lost || (await this.post(text, post.id, answered?.id)), post, answered);
      draft.lostAfter = undefined;
      // The user may have written on meanwhile.
      draft.text.update((now) => (now.startsWith(text) ? now.slice(text.length) : now));
      draft.sendForm.set(false);
      return true;
    } catch (error) {
      console.error(error);
      draft.hasFailed.set(true);
      if (isUnanswered(error)) draft.lostAfter ??= newest;
      return false;
    } finally {
      draft.isSending.set(false);
    }
  }

  private async post(text: string, postId: number, answeredId?: number): Promise<WallComment> {
    const reply = await (answeredId
      ? this.wall.sentSubComment(answeredId, postId, text)
      : this.wall.sentComment(postId, text));
    if (!reply) throw new Error('The server refused the comment.');
    return commentOf(reply);
  }

  /** What an earlier try has left under the post, though its answer was lost. */
  private async find(text: string, postId: number, after: number): Promise<WallComment | undefined> {
    const [user, post] = await Promise.all([this.users.loadLocalUserInfo(), this.wall.getPost(postId)]);
    return all(post?.messages).find(
      ({ id, author, body }) =>
        id > after && author.id === user?.partner_id && wordsOf(textOfHtml(body)) === wordsOf(text),
    );
  }
}

function add(comment: WallComment, post: WallPost, answered?: WallComment): void {
  // Comments that were read anew meanwhile are other records, and the new one may be among them.
  const parent = answered && (all(post.messages).find(({ id }) => id === answered.id) ?? answered);
  const after = (others: WallComment[] = []) => [...others.filter(({ id }) => id !== comment.id), comment];
  if (parent) change(parent, { children: after(parent.children) });
  // Also for an answer: what is being read of the post by now is older.
  change(post, parent ? {} : { messages: after(post.messages) });
}

/** With all answers. */
const all = (comments: readonly WallComment[] = []): WallComment[] =>
  comments.flatMap((comment) => [comment, ...all(comment.children)]);

/** A reply that doesn't name its author still tells whose picture to show. */
export function commentOf({ id, author_id, author, body, date, image_url }: WallMessageReply): WallComment {
  const pictured = Number(/res\.partner\/(\d+)/.exec(image_url ?? '')?.[1]);
  return { id, author: { id: author_id || pictured || undefined, name: author }, body, date };
}
