import type { Area } from '../../area.ts';
import type { Declaration, Method } from '../../orm/declaration.ts';
import type { Rec } from '../../orm/record.ts';
import type { Value, Values } from '../../orm/values.ts';
import { withEmail } from './compose.ts';
import { post } from './posting.ts';

/** A message as people see it. */
export function display(message: Rec): Values {
  const shown = ['author_id', 'date', 'body', 'subject', 'subtype_id', 'message_type', 'tracking_value_ids'];
  return {
    ...message.model.present(message, shown),
    author_avatar: message.one('author_id')?.get('image_small') ?? false,
    tracking_value_ids: message.get('tracking_value_ids') || [],
  };
}

/** Who will want to read a message on a record: the people it names. */
function suggestions(record: Rec): Value[] {
  const named = ['partner_id', 'organizer_id'].flatMap((name) => record.many(name));
  const partners = record.model.name === 'res.partner' ? [record] : named;
  return partners.filter(({ id }) => id !== record.env.partnerId).map((partner) => [partner.id, withEmail(partner)]);
}

const methods: Record<string, Method> = {
  message_post: ({ records: [record], kwargs }) => post(record, kwargs).id,
  message_get_suggested_recipients: ({ records }) =>
    Object.fromEntries(records.map((record) => [record.id, suggestions(record)])),
};

/** What can be done with every record that carries messages, in whichever area it was declared. */
export function threads(areas: Area[]): Area {
  const declared = areas.flatMap(({ models }) => Object.entries(models ?? {}));
  const threaded = declared.filter(([, { fields }]) => fields && 'message_ids' in fields);
  return { models: Object.fromEntries(threaded.map(([name]): [string, Declaration] => [name, { methods }])) };
}
