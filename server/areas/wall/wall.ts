/*
 * Declares the wall's models and routes, with the small handlers that the imported modules do not
 * supply. Hiding, muting, reporting and removing a post go through postOf, which finds the post
 * and demands the read right before anything changes. The picture route is the one marked open.
 */
import type { Area } from '../../area.ts';
import { Download, get, json, type Exchange } from '../../http/routes.ts';
import { MissingError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, toIds, type Value } from '../../orm/values.ts';
import { feed } from './feed.ts';
import { posts } from './posts.ts';
import { addPicture, comment, publish, share } from './publishing.ts';

/**
 * An id that toId cannot read becomes 0, so a missing id and an unknown one both end in the lookup
 * below.
 */
function postOf({ env }: Exchange, id: Value): Rec {
  const post = env.record('wall.news', toId(id) ?? 0);
  if (!post) throw new MissingError('There is no such post.');
  return post.demand('read');
}

/** Puts the session's user on a list of the post, or takes them off it. */
const toggleIn =
  (list: string) =>
  (exchange: Exchange): boolean => {
    const post = postOf(exchange, exchange.params['id']);
    const { uid } = exchange.env;
    const isOn = toIds(post.get(list)).includes(uid);
    // Command 3 takes the user off the list and 4 puts them on: with uid 7 already listed, this
    // sends [[3, 7]] and the caller gets false, the state after the change.
    post.set({ [list]: [[isOn ? 3 : 4, uid]] });
    return !isOn;
  };

/** Shows a record to everybody, or to its keepers only. */
function togglePublished({ env, params }: Exchange): Value {
  // The request names the model as well as the id, so the write right is demanded on whichever
  // record that yields.
  const record = env.record(String(params['object']), toId(params['id']) ?? 0)?.demand('write');
  if (!record) throw new MissingError('There is nothing to publish.');
  record.set({ website_published: !record.get('website_published') });
  return record.get('website_published');
}

function report(exchange: Exchange): true {
  const { news_id, comment, reason_ids } = exchange.params;
  const post = postOf(exchange, news_id);
  exchange.env.model('wall.news.report').create({ news_id: post.id, comment, reason_ids: toIds(reason_ids) });
  return true;
}

/** The members' wall. */
export const wall: Area = {
  models: posts,
  routes: [
    json('/app/wall', feed),
    json('/website_mail/post/json', comment),
    json('/website_wall/wall/app/attachment/add', addPicture),
    json('/website_wall/wall/post', publish),
    json('/website_wall/share/wall', share),
    json('/website_wall/wall/remove', (exchange) => {
      const post = postOf(exchange, exchange.params['id']);
      return post.model.unlink(post.id);
    }),
    json('/website_wall/wall/hide', toggleIn('hidden_for_ids')),
    json('/website_wall/wall/news/toggle_follow', toggleIn('muted_by_ids')),
    json('/website_wall/wall/denounce', report),
    json('/website/publish', togglePublished),
    get(
      '/website_wall/picture/:name',
      ({ app, parts }) => {
        // The name must be word characters and .jpg from end to end: a1_b.jpg passes, while a name
        // with a slash gives undefined and nothing is loaded.
        const name = /^\w+\.jpg$/.exec(parts['name'] ?? '')?.[0];
        const picture = name && app.pictures.load(`posts/${name}`);
        return picture ? new Download(Buffer.from(picture, 'base64'), 'image/jpeg') : undefined;
      },
      { open: true },
    ),
  ],
};
