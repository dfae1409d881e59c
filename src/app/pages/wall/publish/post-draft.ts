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

  clear(): void {
    this.text.set(null);
    this.images.set([]);
  }
}

/** Keeps the user's unfinished post while they look at other screens. */
@Injectable({ providedIn: 'root' })
export class PostDrafts {
  private readonly settings = inject(LocalConfigProvider);

  private draft = new PostDraft('');

  /** The signed-in user's own. */
  open(): PostDraft {
    const author = this.settings.getUser();
    if (author !== this.draft.author) this.draft = new PostDraft(author);
    return this.draft;
  }
}
