/*
 * Handles what members write on the wall: pictures, posts, shared records and comments. A picture
 * is uploaded first and its id handed to publish, which ties the file to the new post. publish and
 * share both create their post through publishAs. comment instead adds a message to an existing
 * record and notifies the people concerned.
 */
import { createHash } from 'node:crypto';
import { pictureType } from '../../base/pictures.ts';
import { escaped, typed } from '../../http/html.ts';
import type { Exchange } from '../../http/routes.ts';
import { addressOf, notify, post } from '../messaging/posting.ts';
import { pageAddress } from '../network/votes.ts';
import { now } from '../../orm/dates.ts';
import type { Env } from '../../orm/env.ts';
import { MissingError, UserError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, toIds, valuesOf, type Value, type Values } from '../../orm/values.ts';

/**
 * The given values are spread last and would override the title, author and date, so callers must
 * pass just what they built themselves. Both callers here pass content and images_urls.
 */
function publishAs(env: Env, values: Values, deed = ''): Rec {
  const author = env.record('res.partner', env.partnerId);
  // The title is markup, so the name is escaped. Without a deed, trim removes the space left
  // behind the link.
  const name = author ? `<a href="${pageAddress(author, 'partners')}">${escaped(author.name)}</a>` : '';
  return env
    .trust()
    .model('wall.news')
    .create({
      title: `${name} ${deed}`.trim(),
      author_id: env.partnerId,
      date: now(),
      ...values,
    });
}

/** Takes a picture for a post that is still being written. */
export function addPicture({ env, params }: Exchange): number {
  const [upload, name] = [String(params['upload'] || ''), String(params['filename'] || '')];
  // Buffer.from skips characters that are not base64 instead of throwing, so bad input first shows
  // in the type check below.
  const content = Buffer.from(upload, 'base64');
  // The type comes from the bytes, not from the file name, which the sender chooses freely.
  const mimetype = pictureType(content);
  if (!mimetype.startsWith('image/')) {
    throw new UserError(
      env.say({ es: 'El archivo no es una imagen.', en: 'The file is not a picture.', zh: '該文件不是圖片。' }),
    );
  }
  const checksum = createHash('sha1').update(content).digest('hex');
  return env
    .model('ir.attachment')
    .create({ name, datas_fname: name, datas: upload, type: 'binary', mimetype, checksum }).id;
}

/** Puts a text and its pictures on the wall. From then on whoever sees the post sees the pictures. */
export function publish({ env, params }: Exchange): number {
  // Accepts one attachment or a list of them. What remains are the user's own uploads that belong
  // to no record yet, so a file of somebody else, or one already used in a post, is silently left
  // out.
  const files = env
    .model('ir.attachment')
    .browse([params['attachments']].flat().map((file) => valuesOf(file)['id']))
    .filter((file) => file.get('create_uid') === env.uid && !file.get('res_model'));
  const news = publishAs(env, {
    content: typed(String(params['content'] ?? '')),
    images_urls: files.map(({ id }) => `/web/image/ir.attachment/${id}/datas`),
  });
  // Has to follow the creation, since it needs the id of the post. It also marks the file as used,
  // so the filter above drops it next time.
  for (const file of files) file.set({ res_model: 'wall.news', res_id: news.id });
  return news.id;
}

/** Shows a record of the directory on the own wall. */
export function share({ env, params }: Exchange): number {
  // A record that does not exist leads to the MissingError below, while one the user may not read
  // is refused by demand.
  const record = env.record(String(params['res_model']), toId(params['res_id']) ?? 0)?.demand('read');
  if (!record) throw new MissingError('There is nothing to share.');
  const comment = params['comment'] ? typed(String(params['comment'])) : '';
  // The first field with a value wins, so image is preferred to image_banner.
  const picture = ['image', 'image_banner'].find((name) => record.get(name));
  const values = {
    content: `${comment}<p><a href="${escaped(addressOf(record))}">${escaped(record.name)}</a></p>`,
    images_urls: picture ? [`/web/image/${record.model.name}/${record.id}/${picture}/600x600`] : [],
  };
  return publishAs(env, values, env.say({ es: 'compartió', en: 'shared', zh: '分享了' })).id;
}

/** Writes under a post, or answers what somebody wrote there; both hear of it unless they no longer follow the post. */
export function comment({ env, params }: Exchange): Values {
  const record = env.record(String(params['res_model']), toId(params['res_id']) ?? 0);
  if (!record) throw new MissingError('There is nothing to comment on.');
  // Looks among the messages of this record alone, so a comment under another post cannot be
  // answered from here.
  const parent = record.many('message_ids').find(({ id }) => id === toId(params['parent_id']));
  if (params['parent_id'] && !parent) throw new MissingError('There is no such comment.');
  const body = typed(String(params['message'] ?? ''));
  const message = post(record, { body, parent_id: parent?.id ?? false });
  // Users mute a post but authors are partners, so the users are turned into partners before the
  // two are compared.
  const muted = record.many('muted_by_ids').map((user) => user.get('partner_id'));
  const hearing = (partner: Value): number[] => toIds(partner).filter((id) => !muted.includes(id));
  const asked = hearing(parent?.get('author_id'));
  notify(record, asked, { es: 'respondió a su comentario', en: 'answered your comment', zh: '回覆了您的評論' });
  // Leaves out whoever was just told of an answer: if Ana wrote both the post and the answered
  // comment, she gets one notice and not two.
  notify(
    record,
    hearing(record.get('author_id')).filter((id) => !asked.includes(id)),
    { es: 'comentó su publicación', en: 'commented on your post', zh: '評論了您的帖子' },
  );
  return {
    id: message.id,
    author_id: env.partnerId,
    author: message.one('author_id')?.name ?? '',
    body,
    date: message.get('date'),
    image_url: `/web/image/res.partner/${env.partnerId}/image/48x48`,
  };
}
