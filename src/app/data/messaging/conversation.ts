import { computed, signal } from '@angular/core';
import type { Domain } from '@core/server/types';
import { dayjs } from '@core/tools/dates';
import { htmlOfText, textOfHtml, wordsOf } from '@core/tools/plain-text';
import { Rerun } from '@core/tools/rerun';
import type { MessagingDataService } from './messaging-data.service';
import type { ChatMessage } from './messaging.models';

/** The server hands over the newest so many messages, and leaves out the rest. */
const FULL_PAGE = 20;
/** How far the phone's clock may run ahead of the server's. */
const CLOCK_SLACK_MS = 60_000;

/** What a bubble shows. */
export interface Entry {
  /** The message's id; below 0 while it has none. */
  key: number;
  text: string;
  /** Milliseconds since 1970. */
  date: number;
  own: boolean;
  /** Missing on an own post that isn't stored yet. */
  author?: string;
  state: 'sending' | 'failed' | 'sent';
}

/** An own post that the server hasn't confirmed. */
interface Post extends Entry {
  /** The highest id known when it left: its message, if there is one, has a higher one. Missing while it waits. */
  after?: number;
}

export type ChatServer = Pick<MessagingDataService, 'user' | 'messages' | 'post'>;

/** The messages of one chat or channel: each once and in the server's order, however reads and posts overlap. */
export class Conversation {
  /** The text of the message box. */
  readonly draft = signal('');
  readonly isLoaded = signal(false);
  /** What the last read was rejected with, until one succeeds. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);

  private readonly stored = signal<ReadonlyMap<number, Entry>>(new Map());
  private readonly posts = signal<readonly Post[]>([]);
  /** A post whose message a read has brought shows as that message. */
  private readonly unsent = computed(() => this.withoutStored(this.posts()));
  /** Oldest first: a failed post stays where it was written, those under way stand last. */
  readonly dataMsgs = computed<readonly Entry[]>(() => [...this.stored().values(), ...this.unsent()].sort(byPlace));
  /** Whether something that the user typed is only here. */
  readonly holdsWriting = computed(() => !!this.draft() || this.unsent().length > 0);

  /** The highest id that a read has brought. An own post's would hide a partner's message just before it. */
  private bound = 0;
  private wantsLoad = true;
  private readonly reads = new Rerun(() => this.read());
  private outbox: Promise<void> = Promise.resolve();
  /** Ids that posts were answered with. */
  private readonly answered = new Set<number>();
  private written = 0;
  /** Posts up to this one were under way when a failure was told: theirs needs no dialog of its own. */
  private toldUpTo = 0;

  constructor(
    readonly id: number,
    private readonly server: ChatServer,
    private readonly tell: (failure: unknown) => void,
    /** Ends with the user's stay: what still waits must not leave in the next user's name. */
    private readonly session: AbortSignal,
  ) {}

  /** Reads the newest messages, known ones too. */
  loadFirstMsg(): Promise<void> {
    this.wantsLoad = true;
    return this.reads.run();
  }

  /** Fetches what is new, after the read that is under way. */
  updateMsg(): Promise<void> {
    return this.reads.run();
  }

  /** Shows the text at once; posts leave one by one, in the order typed. */
  send(typed: string): Promise<void> {
    const body = htmlOfText(typed);
    const post: Post = { key: -++this.written, text: textOfHtml(body), date: Date.now(), own: true, state: 'sending' };
    this.posts.update((posts) => [...posts, post]);
    return (this.outbox = this.outbox.then(() => this.deliver(post, body)));
  }

  private async read(): Promise<void> {
    const isLoad = this.wantsLoad;
    this.wantsLoad = false;
    try {
      const { partner_id } = await this.server.user();
      const messages = await this.newest(isLoad);
      this.bound = Math.max(this.bound, ...messages.map(({ id }) => id));
      this.store(messages.map((message) => entryOf(message, partner_id)));
      this.isLoaded.set(true);
      this.failed.set(undefined);
    } catch (failure) {
      this.wantsLoad ||= isLoad;
      if (!this.failed()) this.tell(failure);
      this.failed.set({ failure });
    }
  }

  /** Behind a full page there may be more: it asks on until it meets the bound. */
  private async newest(isLoad: boolean): Promise<ChatMessage[]> {
    const newer: Domain = this.bound ? [['id', '>', this.bound]] : [];
    let page = await this.server.messages(this.id, isLoad ? undefined : newer);
    const messages = [...page];
    while (this.isLoaded() && page.length >= FULL_PAGE) {
      const lowest = Math.min(...page.map(({ id }) => id));
      if (lowest <= this.bound) break;
      page = await this.server.messages(this.id, [...newer, ['id', '<', lowest]]);
      messages.push(...page);
    }
    return messages;
  }

  private async deliver(post: Post, body: string): Promise<void> {
    if (this.session.aborted) return;
    const after = Math.max(this.bound, ...this.answered);
    this.change(post.key, { after });
    try {
      const id = await this.server.post(this.id, body);
      this.answered.add(id);
      if (!this.stored().has(id)) this.store([{ ...post, key: id, state: 'sent' }]);
      this.posts.update((posts) => posts.filter(({ key }) => key !== post.key));
    } catch (failure) {
      this.change(post.key, { state: 'failed' });
      const isLost = this.unsent().some(({ key }) => key === post.key);
      if (!isLost || -post.key <= this.toldUpTo) return;
      this.toldUpTo = this.written;
      this.tell(failure);
    }
  }

  private store(entries: Entry[]): void {
    if (!entries.length) return;
    this.stored.update((stored) => new Map([...stored, ...entries.map((entry) => [entry.key, entry] as const)]));
  }

  private change(key: number, values: Partial<Post>): void {
    this.posts.update((posts) => posts.map((post) => (post.key === key ? { ...post, ...values } : post)));
  }

  /** Each message that no answer has claimed stands for one post at most; the later post has the better claim. */
  private withoutStored(posts: readonly Post[]): Post[] {
    const free = [...this.stored().values()].filter(({ own, key }) => own && !this.answered.has(key));
    free.sort((a, b) => b.key - a.key);
    return posts.reduceRight<Post[]>((unsent, post) => {
      const index = free.findIndex((message) => isMessageOf(post, message));
      if (index < 0) return [post, ...unsent];
      free.splice(index, 1);
      return unsent;
    }, []);
  }
}

const entryOf = ({ id, author_id, body, date }: ChatMessage, ownPartner: number | undefined): Entry => ({
  key: id,
  text: textOfHtml(body),
  date: dayjs.utc(date).valueOf(),
  own: !!author_id && author_id[0] === ownPartner,
  author: author_id ? author_id[1] : '',
  state: 'sent',
});

/** Where no message was known yet, only its date tells a post from the same words written long ago. */
function isMessageOf({ after, date, text }: Post, message: Entry): boolean {
  if (after === undefined || wordsOf(message.text) !== wordsOf(text)) return false;
  return after ? message.key > after : message.date > date - CLOCK_SLACK_MS;
}

const LAST = Number.MAX_SAFE_INTEGER;
const placeOf = ({ state, key, after }: Post) =>
  state === 'sent' ? key : state === 'failed' && after ? after + 0.5 : LAST;
const byPlace = (a: Post, b: Post) => placeOf(a) - placeOf(b);
