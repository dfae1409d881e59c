/*
 * Answers one page of the wall as plain values. The posts are searched, those the user hid are
 * dropped, and then the page is cut, so the page count fits what this user gets to see. Each post
 * on the page carries its comments as a tree built from their parent_id.
 */
import type { Exchange } from '../../http/routes.ts';
import { now } from '../../orm/dates.ts';
import { page } from '../../orm/order.ts';
import type { Rec } from '../../orm/record.ts';
import { toIds, toNumber, type Value, type Values } from '../../orm/values.ts';

/**
 * Used for both the count and the offset, which have to agree: 21 posts make 3 pages.
 */
const POSTS_A_PAGE = 10;

/** The messages that answer one, or the post itself, oldest first. */
const thread = (messages: Rec[], parent: number | false): Values[] =>
  messages
    .filter((message) => message.get('parent_id') === parent)
    .map((message) => {
      // Searches the same flat list again for answers to this message; the recursion ends where
      // none are found.
      const children = thread(messages, message.id);
      return {
        id: message.id,
        author: { id: message.get('author_id'), name: message.one('author_id')?.name ?? '' },
        body: message.get('body'),
        date: message.get('date'),
        ...(children.length ? { children } : {}),
      };
    });

const shown = (post: Rec): Values => ({
  id: post.id,
  title: post.get('title'),
  content: post.get('content'),
  date: post.get('date'),
  author_id: post.get('author_id'),
  images_urls: post.get('images_urls') || [],
  likes: post.get('likes'),
  dislikes: post.get('dislikes'),
  im_like: post.get('iam_like'),
  im_dislike: post.get('iam_dislike'),
  messages: thread(post.many('message_ids').reverse(), false),
});

/** One page of the wall. Who asks for certain posts gets them even when they hid them. */
export function feed({ env, params }: Exchange): Values {
  const domain: Value = params['extra_domain'] ?? [];
  // A missing, empty or malformed domain counts as asking for the whole wall, and then hidden
  // posts are left out.
  const isWhole = !Array.isArray(domain) || !domain.length;
  const posts = env
    .model('wall.news')
    .search(domain)
    .filter((post) => !isWhole || !toIds(post.get('hidden_for_ids')).includes(env.uid));
  // Pages count from 1: page 3 starts at 20, and page 0 or less gives the first page.
  const offset = Math.max(toNumber(params['page']) - 1, 0) * POSTS_A_PAGE;
  return {
    pager: { page_count: Math.ceil(posts.length / POSTS_A_PAGE) },
    news: page(posts, { offset, limit: POSTS_A_PAGE }).map(shown),
    syncdate: now(),
  };
}
