import { inject, Injectable, signal } from '@angular/core';
import { LocalConfigProvider } from '@core/settings/local-config.provider';

/** A post that is being written. */
export class PostDraft {
  /** Null until something is typed. */
  readonly text = signal<string | null>(null);
  /** The chosen photos as data URLs. */
  readonly images = signal<readonly string[]>([]);
  /** On its way to the server: nothing may change in it. */
  readonly sending = signal(false);

  constructor(readonly author: string) {}
}

/** Keeps the user's unfinished post while they look at other screens. */
@Injectable({ providedIn: 'root' })
export class PostDrafts {
  private readonly settings = inject(LocalConfigProvider);

  private readonly draft = signal(new PostDraft(''));
  readonly current = this.draft.asReadonly();

  /** To be called when the post's screen opens: somebody else may have signed in since. */
  open(): void {
    const author = this.settings.getUser();
    if (author !== this.draft().author) this.draft.set(new PostDraft(author));
  }

  /** A new post begins, unless it has already. */
  forget(draft: PostDraft): void {
    if (draft === this.draft()) this.draft.set(new PostDraft(draft.author));
  }
}
