import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { withScope } from '@core/navigation/scope';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Pair } from '@core/server/types';
import { Newest } from '@core/tools/newest';
import { moment, readAt } from '../live-record';
import { DirectChatService } from '../messaging/direct-chat.service';
import { type VoteType, WallDataService } from '../wall/wall-data.service';
import { firstOf, type Nested } from './records';
import { VantorDataService } from './vantor-data.service';

/** A record that people vote on or follow, with the counters that it was read with. */
export interface SocialRecord {
  id: number;
  display_name?: string;
  name?: string;
  partner_id?: Pair;
  /** The group that offers a service or organizes an event. */
  generic_group_id?: Nested<{ partner_id: Pair }>;
  views?: number;
  likes?: number;
  dislikes?: number;
  iam_like?: boolean;
  iam_dislike?: boolean;
  im_like?: boolean;
  im_dislike?: boolean;
  follow_me_count?: number;
  follow_me?: boolean;
}

type IdOf = (record: SocialRecord) => number | undefined;

interface SocialRules {
  /** The model that votes go to, and its record's id. */
  model: string;
  voted: IdOf;
  /** The partner to follow; without it nobody can be followed. */
  followed?: IdOf;
  /** Whom the contact form writes to, under the keys by which it tells the kinds apart. */
  addressee?: (record: SocialRecord) => object | undefined;
  /** The partner who answers a chat. */
  chatsWith?: IdOf;
  /** The counters wait for the server's answer instead of changing at once. */
  afterReply?: boolean;
}

const itself: IdOf = ({ id }) => id;
const itsPartner = (record?: { partner_id?: Pair }) => (record?.partner_id ? record.partner_id[0] : undefined);

const RULES = {
  /** A business, an organization or a group. */
  group: {
    model: 'generic.group',
    voted: itself,
    followed: itsPartner,
    chatsWith: itsPartner,
    addressee: ({ id, partner_id }) => ({ gravonGenericGroup: id, gravonOwner: partner_id }),
  },
  /** A user, for whom the partner stands. */
  member: {
    model: 'res.partner',
    voted: itsPartner,
    followed: itsPartner,
    chatsWith: itsPartner,
    addressee: ({ partner_id }) => (partner_id ? { gravonmembers: partner_id[0], gravonOwner: partner_id } : undefined),
  },
  /** A partner itself, as the community lists them: a user's id would name somebody else here. */
  partner: { model: 'res.partner', voted: itself, followed: itself },
  service: {
    model: 'product.template',
    voted: itself,
    chatsWith: ({ generic_group_id }) => itsPartner(firstOf(generic_group_id)),
    addressee: ({ id, display_name }) => ({ gravonservice: id, gravonOwner: [id, display_name] }),
  },
  event: {
    model: 'event.event',
    voted: itself,
    chatsWith: ({ generic_group_id }) => itsPartner(firstOf(generic_group_id)),
  },
  post: { model: 'wall.news', voted: itself },
  /** A post on a profile. */
  profilePost: { model: 'wall.news', voted: itself, afterReply: true },
} satisfies Record<string, SocialRules>;

export type SocialKind = keyof typeof RULES;

/** A record's counters as they are now, under the same names for every kind. */
export interface Counters {
  likes: number;
  dislikes: number;
  liked: boolean;
  disliked: boolean;
  followers: number;
  followed: boolean;
}

/** What the user has made of some counters. */
interface Deed {
  now: Partial<Counters>;
  /** When the server had it: what a record brings that was asked for later is newer. */
  until: number;
}

/**
 * Votes, follows, contact and chat, the same for every kind of record. What the user has voted and followed is held
 * here, by what it went to, so that all cards and profiles show the same. A failed request is only logged and changes
 * nothing back.
 */
@Injectable({ providedIn: 'root' })
export class SocialActionsService {
  private readonly odoo = inject(OdooProvider);
  private readonly wall = inject(WallDataService);
  private readonly partners = inject(VantorDataService);
  private readonly chats = inject(DirectChatService);
  private readonly router = inject(Router);

  private readonly deeds = signal<ReadonlyMap<string, Deed>>(new Map());
  private readonly taps = new Map<string, Newest>();

  /** For templates and `computed`: they are told of every change. */
  counters(kind: SocialKind, record: SocialRecord): Counters {
    const { model, voted, followed }: SocialRules = RULES[kind];
    const keys = [this.keyOf(model, voted(record)), this.keyOf('follow', followed?.(record))];
    const asked = readAt(record);
    const deeds = keys.map((key) => this.deeds().get(key)).filter((deed) => deed && asked < deed.until);
    return {
      likes: record.likes ?? 0,
      dislikes: record.dislikes ?? 0,
      liked: !!(record.iam_like ?? record.im_like),
      disliked: !!(record.iam_dislike ?? record.im_dislike),
      followers: record.follow_me_count ?? 0,
      followed: !!record.follow_me,
      ...deeds[0]?.now,
      ...deeds[1]?.now,
    };
  }

  /** The same vote again takes it back. */
  async vote(kind: SocialKind, record: SocialRecord, type: VoteType): Promise<void> {
    const { model, voted, afterReply }: SocialRules = RULES[kind];
    const id = voted(record);
    if (!id) return;
    const key = this.keyOf(model, id);
    const isNewest = this.startOn(key);
    const count = () => this.keep(key, withVote(this.counters(kind, record), type));
    if (!afterReply) count();
    try {
      const reply = await this.wall.setVotes(id, type, model);
      if (!reply) throw new Error('The server refused the vote.');
      if (afterReply) count();
      if (isNewest()) this.keep(key, { likes: reply.likes, dislikes: reply.dislikes });
    } catch (error) {
      console.error(error);
    }
    if (isNewest()) this.settle(key);
  }

  /** Follows, or ends it. */
  async follow(kind: SocialKind, record: SocialRecord): Promise<void> {
    const { followed }: SocialRules = RULES[kind];
    const partnerId = followed?.(record);
    if (!partnerId) return;
    const now = this.counters(kind, record);
    const key = this.keyOf('follow', partnerId);
    const isNewest = this.startOn(key);
    this.keep(key, { followed: !now.followed, followers: now.followers + (now.followed ? -1 : 1) });
    await this.partners.setFollow(partnerId).catch((error) => console.error(error));
    if (isNewest()) this.settle(key);
  }

  /** Opens the form that writes to the record's owner. What is left unsent there waits at this record's own address. */
  contact(kind: SocialKind, record: SocialRecord): void {
    const { addressee }: SocialRules = RULES[kind];
    const keys = addressee?.(record);
    const address = withScope('/app/contact-information', { [kind]: record.id });
    if (keys) void this.router.navigateByUrl(address, { state: { data: record, ...keys } });
  }

  /** Opens the direct chat with the record's owner, from which back leads here. */
  chat(kind: SocialKind, record: SocialRecord): void {
    const { chatsWith }: SocialRules = RULES[kind];
    const partnerId = chatsWith?.(record);
    if (partnerId) void this.chats.launchDirectChat(partnerId, this.router.url);
  }

  /** Who signs in next has done nothing yet. */
  private keyOf(model: string, id: number | undefined): string {
    return `${this.odoo.getContext().uid} ${model} ${id}`;
  }

  private startOn(key: string): () => boolean {
    const taps = this.taps.get(key) ?? new Newest();
    this.taps.set(key, taps);
    return taps.start();
  }

  /** Holds, whatever is read, until the server has answered. */
  private keep(key: string, now: Partial<Counters>): void {
    this.deeds.update((deeds) => new Map(deeds).set(key, { now: { ...deeds.get(key)?.now, ...now }, until: Infinity }));
  }

  private settle(key: string): void {
    const deed = this.deeds().get(key);
    if (deed?.until === Infinity) this.deeds.update((deeds) => new Map(deeds).set(key, { ...deed, until: moment() }));
  }
}

/** The counters after a vote: a second one takes it back, and nobody likes and dislikes at once. */
function withVote({ liked, disliked, likes, dislikes }: Counters, type: VoteType): Partial<Counters> {
  const next = { liked: type === 'like' && !liked, disliked: type === 'dislike' && !disliked };
  return {
    ...next,
    likes: likes + Number(next.liked) - Number(liked),
    dislikes: dislikes + Number(next.disliked) - Number(disliked),
  };
}
