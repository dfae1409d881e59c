import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { Pair } from '@core/server/types';
import { Newest } from '@core/tools/newest';
import { change, live } from '../live-record';
import { DirectChatService } from '../messaging/direct-chat.service';
import { firstOf, type Nested } from './records';
import { VantorDataService } from './vantor-data.service';
import { type VoteType, WallDataService } from '../wall/wall-data.service';

/** A record that people vote on or follow, with the counters that it was read with. */
export interface SocialRecord {
  id: number;
  display_name?: string;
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
  /** What the names of the user's own votes begin with; "iam" when missing. */
  flags?: 'iam' | 'im';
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
  post: { model: 'wall.news', voted: itself, flags: 'im' },
  /** A post on a profile. */
  profilePost: { model: 'wall.news', voted: itself, flags: 'im', afterReply: true },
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

/**
 * Votes, follows, contact and chat, the same for every kind of record. Votes and follows change the record itself, so
 * that every view of it shows the same; a failed request is only logged and changes nothing back.
 */
@Injectable({ providedIn: 'root' })
export class SocialActionsService {
  private readonly wall = inject(WallDataService);
  private readonly partners = inject(VantorDataService);
  private readonly chats = inject(DirectChatService);
  private readonly router = inject(Router);

  private readonly votes = new WeakMap<SocialRecord, Newest>();

  /** For templates and `computed`: they are told of every change. */
  counters(record: SocialRecord): Counters {
    const now = live(record);
    return {
      likes: now.likes ?? 0,
      dislikes: now.dislikes ?? 0,
      liked: !!(now.iam_like ?? now.im_like),
      disliked: !!(now.iam_dislike ?? now.im_dislike),
      followers: now.follow_me_count ?? 0,
      followed: !!now.follow_me,
    };
  }

  /** The same vote again takes it back. */
  async vote(kind: SocialKind, record: SocialRecord, type: VoteType): Promise<void> {
    const { model, voted, flags = 'iam', afterReply }: SocialRules = RULES[kind];
    const id = voted(record);
    if (!id) return;
    const isNewest = this.votesOf(record).start();
    if (!afterReply) change(record, withVote(record, type, flags));
    try {
      const reply = await this.wall.setVotes(id, type, model);
      if (!reply) throw new Error('The server refused the vote.');
      if (afterReply) change(record, withVote(record, type, flags));
      if (isNewest()) change(record, { likes: reply.likes, dislikes: reply.dislikes });
    } catch (error) {
      console.error(error);
    }
  }

  /** Follows, or ends it. */
  async follow(kind: SocialKind, record: SocialRecord): Promise<void> {
    const { followed }: SocialRules = RULES[kind];
    const partnerId = followed?.(record);
    if (!partnerId) return;
    const { follow_me, follow_me_count = 0 } = record;
    change(record, { follow_me: !follow_me, follow_me_count: follow_me_count + (follow_me ? -1 : 1) });
    await this.partners.setFollow(partnerId).catch((error) => console.error(error));
  }

  /** Opens the form that writes to the record's owner. */
  contact(kind: SocialKind, record: SocialRecord): void {
    const { addressee }: SocialRules = RULES[kind];
    const keys = addressee?.(record);
    if (keys) void this.router.navigateByUrl('/app/contact-information', { state: { data: record, ...keys } });
  }

  /** Opens the direct chat with the record's owner, from which back leads here. */
  chat(kind: SocialKind, record: SocialRecord): void {
    const { chatsWith }: SocialRules = RULES[kind];
    const partnerId = chatsWith?.(record);
    if (partnerId) void this.chats.launchDirectChat(partnerId, this.router.url);
  }

  private votesOf(record: SocialRecord): Newest {
    const votes = this.votes.get(record) ?? new Newest();
    this.votes.set(record, votes);
    return votes;
  }
}

/** The counters after a vote: a second one takes it back, and nobody likes and dislikes at once. */
function withVote(record: SocialRecord, type: VoteType, flags: 'iam' | 'im'): Partial<SocialRecord> {
  const other = type === 'like' ? 'dislike' : 'like';
  const [mine, opposite] = [`${flags}_${type}`, `${flags}_${other}`] as const;
  const isMine = !record[mine];
  return {
    [`${type}s`]: (record[`${type}s`] ?? 0) + (isMine ? 1 : -1),
    [`${other}s`]: (record[`${other}s`] ?? 0) - (record[opposite] ? 1 : 0),
    [mine]: isMine,
    [opposite]: !isMine && !!record[opposite],
  };
}
