/*
 * Delivers a message to the user behind a group, a member or a product as a notice. Each route
 * binds writeTo to a model, to the parameter that carries the id and to a way of finding the
 * owner; the handler then reads the record, goes from owner to partner and posts one text in three
 * languages through notify.
 */
import { escaped } from '../../http/html.ts';
import { json, type Exchange, type Route } from '../../http/routes.ts';
import { MissingError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, type Value } from '../../orm/values.ts';
import { refuse } from '../../orm/workflow.ts';
import { notify } from '../messaging/posting.ts';

/** The user who answers for a record. */
type Owner = (record: Rec) => Rec | undefined;

const itsCreator: Owner = (record) => record.one('create_uid');
const itsUser: Owner = (partner) => partner.one('user_ids');

/**
 * Escaping comes before the breaks are put in; the other way round the break tags would be escaped
 * too and show up as text.
 */
const lines = (text: Value): string => escaped(String(text || '')).replace(/\r?\n/g, '<br>');

/** Leaves a notice for the owner of the record whose id comes under `key`. */
const writeTo =
  (model: string, key: string, ownerOf: Owner) =>
  ({ env, params }: Exchange): true => {
    const record = env.record(model, toId(params[key]) ?? 0)?.demand('read');
    if (!record) throw new MissingError('There is no such record.');
    // Two hops are needed because notify addresses partners while the owner is a user; a gap in
    // either ends in the refusal below.
    const owner = ownerOf(record)?.one('partner_id');
    if (!owner) {
      refuse(env, {
        es: 'No hay a quién entregar este mensaje.',
        en: 'There is nobody to receive this message.',
        zh: '沒有人可以接收此消息。',
      });
    }
    const about = escaped(record.name);
    const message = `<b>${lines(params['subject'])}</b><br>${lines(params['comment'])}`;
    notify(record, [owner.id], {
      es: `le escribió (${about}): ${message}`,
      en: `wrote to you (${about}): ${message}`,
      zh: `給您留言（${about}）：${message}`,
    });
    return true;
  };

/** Private messages to an owner. Every id but a product's comes as `generic_group_id`. */
export const contactRoutes: Route[] = [
  json('/website_generic_group/crm/contact', writeTo('generic.group', 'generic_group_id', itsCreator)),
  json('/website_member/crm/contact', writeTo('res.partner', 'generic_group_id', itsUser)),
  json('/website_service/crm/contact', writeTo('product.template', 'generic_group_id', itsCreator)),
  json('/website_social_crm/crm/contact', writeTo('product.product', 'product_id', itsCreator)),
];
