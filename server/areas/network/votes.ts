import type { Declaration } from '../../orm/declaration.ts';
import { allOf, chars, computed, integers, many2one, type Fields } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { keptBy, nobody } from '../../orm/rights.ts';

/** The users who voted for a record, or against it. */
function voters(record: Rec, kind: 'like' | 'dislike'): unknown[] {
  const votes = record.env.model('votes').table.where('res_id', record.id);
  return votes
    .filter((vote) => vote['res_model'] === record.model.name && vote['kind'] === kind)
    .map((vote) => vote['user_id']);
}

/** Vote counts of a record, and the session user's own vote. */
export const voteFields: Fields = {
  likes: computed('integer', (record) => voters(record, 'like').length),
  dislikes: computed('integer', (record) => voters(record, 'dislike').length),
  iam_like: computed('boolean', (record) => voters(record, 'like').includes(record.env.uid)),
  iam_dislike: computed('boolean', (record) => voters(record, 'dislike').includes(record.env.uid)),
};

const followers = (partner: Rec | undefined): unknown[] =>
  partner
    ? partner.env
        .model('follows')
        .table.where('partner_id', partner.id)
        .map((follow) => follow['user_id'])
    : [];

/** Followers belong to a partner: the record itself or the one it names. */
export const followFields = (partnerOf: (record: Rec) => Rec | undefined): Fields => ({
  follow_me_count: computed('integer', (record) => followers(partnerOf(record)).length),
  follow_me: computed('boolean', (record) => followers(partnerOf(record)).includes(record.env.uid)),
});

export const votes: Record<string, Declaration> = {
  votes: {
    access: keptBy(nobody),
    fields: allOf(
      {
        user_id: many2one('res.users'),
      },
      chars('res_model'),
      integers('res_id'),
      chars('kind'),
    ),
  },
  follows: { access: keptBy(nobody), fields: { user_id: many2one('res.users'), partner_id: many2one('res.partner') } },
};

/** A record's page on the network's website: "/event/feria-del-pan-1". */
export const pageAddress = (record: Rec, place: string): string =>
  `/${place}/${record.name
    .normalize('NFD')
    .toLowerCase()
    .replace(/\p{M}/gu, '')
    .replace(/[^a-z0-9]+/g, '-')
    .slice(0, 60)}-${record.id}`;
