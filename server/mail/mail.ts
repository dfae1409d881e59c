/*
 * Gathers the model declarations of the messaging area: those spread in from `compose`, chat calls
 * handed straight to functions of `chats.ts`, and a formatter that turns message ids into what
 * `display` makes of them.
 */
import type { Area } from '../area.ts';
import { untyped } from '../orm/fields.ts';
import { toIds } from '../orm/values.ts';
import { openDirectChat, postToChat } from './chats.ts';
import { compose, withEmail } from './compose.ts';
import { display } from './threads.ts';

/** Writing messages: on records, and in chats. */
export const mail: Area = {
  models: {
    ...compose,
    'mail.message': {
      fields: untyped('tracking_value_ids'),
      methods: {
        message_format: ({ env, args: [ids] }) =>
          toIds(ids).flatMap((id) => {
            // An id without a record or a message that may not be read drops out, so the answer
            // can be shorter than the list.
            const message = env.record('mail.message', id);
            return message?.model.allows('read', message) ? [display(message)] : [];
          }),
      },
    },
    'mail.channel': { methods: { channel_get_and_minimize: openDirectChat, message_post: postToChat } },
    'res.partner': {
      // Who chooses recipients wants to see their addresses.
      display: (partner) => (partner.env.context['show_email'] ? withEmail(partner) : partner.text('name')),
    },
  },
};
