import { inject, Injectable, signal } from '@angular/core';
import { Delivery } from '@core/server/delivery';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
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
  readonly delivery = new Delivery();
}

/**
 * Comments on posts and the answers to them. What was typed is kept until it's sent, whatever happens to the box it
 * stands in.
 */
@Injectable({ providedIn: 'root' })
export class WallCommentsService {
  private readonly wall = inject(WallDataService);
  private readonly settings = inject(LocalConfigProvider);

  private readonly drafts = new Map<string, CommentDraft>();

  /** The same for each box under a post, or under the comment that is answered. */
  draft(post: WallPost, answered?: WallComment): CommentDraft {
    const key = [this.settings.getUser(), post.id, answered?.id].join();
    const draft = this.drafts.get(key) ?? new CommentDraft();
    this.drafts.set(key, draft);
    return draft;
  }

  /** Sends the draft as it was typed, unless it is empty, one at a time; whether it stands under the post now. */
  async send(post: WallPost, answered?: WallComment): Promise<boolean> {
    const draft = this.draft(post, answered);
    const text = draft.text();
    if (draft.isSending() || !text.trim()) return false;
    draft.isSending.set(true);
    draft.hasFailed.set(false);
    try {
      const reply = await draft.delivery.of(
        answered ? this.wall.sentSubComment(answered.id, post.id, text) : this.wall.sentComment(post.id, text),
      );
      if (!reply) throw new Error('The server refused the comment.');
      add(commentOf(reply), post, answered);
      // The user may have written on meanwhile.
      draft.text.update((now) => (now.startsWith(text) ? now.slice(text.length) : now));
      draft.sendForm.set(false);
      return true;
    } catch (error) {
      console.error(error);
      draft.hasFailed.set(true);
      return false;
    } finally {
      draft.isSending.set(false);
    }
  }
}

function add(comment: WallComment, post: WallPost, answered?: WallComment): void {
  // Comments that were read anew meanwhile are other records, and the new one may be among them.
  const parent = answered && (find(answered.id, post.messages) ?? answered);
  const after = (others: WallComment[] = []) => [...others.filter(({ id }) => id !== comment.id), comment];
  if (parent) change(parent, { children: after(parent.children) });
  // Also for an answer: what is being read of the post by now is older.
  change(post, parent ? {} : { messages: after(post.messages) });
}

function find(id: number, comments: readonly WallComment[] = []): WallComment | undefined {
  for (const comment of comments) {
    const found = comment.id === id ? comment : find(id, comment.children);
    if (found) return found;
  }
  return undefined;
}

/** A reply that doesn't name its author still tells whose picture to show. */
export function commentOf({ id, author_id, author, body, date, image_url }: WallMessageReply): WallComment {
  const pictured = Number(/res\.partner\/(\d+)/.exec(image_url ?? '')?.[1]);
  return { id, author: { id: author_id || pictured || undefined, name: author }, body, date };
}
