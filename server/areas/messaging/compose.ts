import { escaped, textOf } from '../../http/html.ts';
import type { Call, Declaration } from '../../orm/declaration.ts';
import { allOf, booleans, chars, integers, many2many } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, type Values } from '../../orm/values.ts';
import { wizard } from '../../orm/workflow.ts';
import { notify, post } from './posting.ts';

/** A name with its address, as mail programs write it. */
export const withEmail = (partner: Rec): string =>
  partner.text('email') ? `${partner.text('name')} <${partner.text('email')}>` : partner.text('name');

/** What the window for a new message starts with: its record, a subject, and who writes. */
function composeDefaults({ env, args: [fields] }: Call): Values {
  const given = Object.fromEntries(
    [fields].flat().map((name) => [String(name), env.context[`default_${String(name)}`] ?? false]),
  );
  const record = env.record(String(given['model']), toId(given['res_id']) ?? 0)?.demand('read');
  const sender = env.record('res.partner', env.partnerId);
  return {
    ...given,
    composition_mode: 'comment',
    subject: record ? `Re: ${record.name}` : false,
    email_from: sender ? withEmail(sender) : false,
  };
}

/** Puts the written message on its record, and sends it to the recipients. */
function send({ env, records }: Call): Values {
  for (const draft of records) {
    const record = env.record(draft.text('model'), draft.number('res_id'));
    if (!record) continue;
    const recipients = draft.many('partner_ids');
    const ids = recipients.map(({ id }) => id);
    post(record, { body: draft.get('body'), subject: draft.get('subject'), partner_ids: ids });
    const name = `<b>${escaped(record.name)}</b>`;
    notify(record, ids, { es: `le escribió en ${name}`, en: `wrote to you on ${name}`, zh: `在 ${name} 給您留言` });
    for (const partner of recipients.filter((one) => one.text('email'))) {
      const text = textOf(draft.text('body'));
      env.app.mails.send({ to: withEmail(partner), subject: draft.text('subject'), text });
    }
  }
  return { type: 'ir.actions.act_window_close' };
}

/** The message that somebody is about to send from a record. */
export const compose: Record<string, Declaration> = {
  'mail.compose.message': wizard({
    fields: allOf(chars('subject body model composition_mode email_from'), integers('res_id'), booleans('is_log'), {
      partner_ids: many2many('res.partner'),
    }),
    methods: { default_get: composeDefaults, send_mail_action: send },
  }),
};
