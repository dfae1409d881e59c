import { allOf, booleans, computed, emptyLists, type Fields } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';

/** The messages written on a record, newest first. */
const messagesOf = (record: Rec): number[] =>
  record.env
    .model('mail.message')
    .table.where('res_id', record.id)
    .filter((message) => message['model'] === record.model.name)
    .map((message) => message.id)
    .sort((a, b) => b - a);

/** A record is followed by who made it, who is responsible for it, and who wrote on it. */
const isFollowed = (record: Rec): boolean => {
  const { env } = record;
  const messages = env.model('mail.message').table;
  return (
    ['create_uid', 'user_id'].some((name) => record.get(name) === env.uid) ||
    messagesOf(record).some((id) => messages.get(id)?.['author_id'] === env.partnerId)
  );
};

/** Fields of every model whose records carry messages. */
export const thread: Fields = allOf(
  {
    message_ids: computed('one2many', messagesOf, { relation: 'mail.message' }),
    message_needaction_counter: computed('integer', (record) => Number(Boolean(record.get('message_needaction')))),
  },
  booleans('message_needaction message_unread'),
  {
    message_is_follower: computed('boolean', isFollowed),
  },
  emptyLists('message_follower_ids'),
);
