/*
 * Declares posts, the reports about them and the reasons to choose from. Nobody may create a post
 * directly; publishAs does it in a trusted environment, where it sets the author and the title
 * itself. Reading is open for published posts, and for hidden ones to whoever wrote them.
 */
import { textOf } from '../../http/html.ts';
import type { Declaration, Right } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  datetimes,
  integers,
  many2many,
  many2one,
  untyped,
} from '../../orm/fields.ts';
import { both, creator, either, keptBy, leaving, nobody, onlyFor } from '../../orm/rights.ts';
import { thread } from '../messaging/thread-fields.ts';
import { voteFields } from '../network/votes.ts';

/**
 * Compares partners, not users, because author_id points to res.partner. Without a post there is
 * nothing to compare and the right is granted.
 */
const author: Right = (env, post) => !post || post.get('author_id') === env.partnerId;
/**
 * Taking back website_published therefore hides a post from everyone but its author and creator.
 */
const published: Right = (_env, post) => !post || post.get('website_published') === true;
const ownPost = either(author, creator);

/** What members publish on the wall, and what others think of it. */
export const posts: Record<string, Declaration> = {
  'wall.news': {
    order: 'date desc, id desc',
    // Content is stored as markup, so the display name is taken from its text.
    display: (post) => textOf(post.text('content')),
    // The title names the author too; both are the server's to write.
    access: {
      read: either(published, ownPost),
      create: nobody,
      write: both(ownPost, leaving('author_id title')),
      unlink: ownPost,
    },
    fields: allOf(
      chars('title content'),
      booleans('website_published', { initial: true }),
      integers('views'),
      datetimes('date'),
      {
        author_id: many2one('res.partner'),
        hidden_for_ids: many2many('res.users', { secret: true }),
        muted_by_ids: many2many('res.users', { secret: true }),
        website_url: computed('char', (post) => `/wall/news/publicacion-${post.id}`),
      },
      thread,
      voteFields,
    ),
    placeholders: { ...untyped('images_urls') },
  },
  'denounce.reason': { order: 'id', access: keptBy(nobody), fields: chars('name') },
  'wall.news.report': {
    access: onlyFor(creator),
    fields: allOf(chars('comment'), {
      news_id: many2one('wall.news'),
      reason_ids: many2many('denounce.reason'),
    }),
  },
};
