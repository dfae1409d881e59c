import type { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import type { IdNamePair } from '@core/server/types';
import { htmlOfText } from '@core/tools/plain-text';
import { callButton } from '@data/erp/button-call';
import { relation } from '@data/erp/relation-commands';

/** A record with messages, as far as they need it. */
export interface ThreadRecord {
  id: number;
  message_ids?: readonly number[];
  email_from?: string | false;
}

/** What the server proposes for a new message; the rest of it goes back as it came. */
export interface MessageDefaults {
  res_id: number;
  subject?: string | false;
  email_from?: string | false;
  [field: string]: unknown;
}

export interface NewMessage {
  partnerids: readonly IdNamePair[];
  subject: string;
  /** Plain text. */
  body: string;
}

/** By the record's id. */
type Suggestions = Record<string, IdNamePair[]> | false | undefined;

const MODEL = 'mail.compose.message';
const FIELDS =
  'no_auto_thread mail_server_id notify active_domain subject composition_mode is_log parent_id partner_ids res_id ' +
  'body model use_active_domain email_from reply_to template_id';

/** The server's wizard that posts a message on one record. */
export class MessageWizard {
  constructor(
    private readonly odoo: OdooProvider,
    private readonly model: string,
    private readonly record: ThreadRecord,
  ) {}

  defaults(): Promise<MessageDefaults> {
    const { id } = this.record;
    const empty = { body: '', is_log: false, model: this.model, parent_id: null, partner_ids: [], res_id: id };
    return this.odoo.call(MODEL, 'default_get', [FIELDS.split(' ')], { context: contextOf(empty) });
  }

  /** Who will want to read the message. The server also names addresses without a partner: those can't be chosen. */
  async suggestions({ res_id }: MessageDefaults): Promise<IdNamePair[]> {
    const { uid, lang } = this.odoo.getContext();
    const context = { default_model: this.model, default_res_id: res_id, uid, lang, tz: false };
    const args = [[res_id], context];
    const found = await this.odoo.callPlain<Suggestions>(this.model, 'message_get_suggested_recipients', args);
    const rows = (found || {})[res_id] ?? [];
    return rows.filter(([id]) => id).map(([id, name]) => [id, name]);
  }

  async send(message: NewMessage, defaults: MessageDefaults): Promise<void> {
    const context = contextOf(defaults);
    const values = this.valuesOf(message, defaults);
    const created = await saved(this.odoo.callCreate<number>(MODEL, 'create', [values], { context }));
    const { uid } = this.odoo.getContext();
    await callButton(this.odoo, MODEL, 'send_mail_action', created, { ...context, uid });
  }

  private valuesOf({ partnerids, subject, body }: NewMessage, { email_from }: MessageDefaults): object {
    return {
      attachment_ids: [],
      body: htmlOfText(body),
      composition_mode: 'comment',
      // The sender's own address: on a lead the record's is the customer's.
      ...(this.record.email_from && email_from && { email_from }),
      is_log: false,
      mail_server_id: false,
      model: this.model,
      no_auto_thread: false,
      notify: false,
      parent_id: false,
      partner_ids: relation.replace(partnerids),
      reply_to: false,
      res_id: this.record.id,
      subject,
      template_id: false,
      use_active_domain: false,
    };
  }
}

function contextOf({ body, is_log, model, parent_id, partner_ids, res_id }: Record<string, unknown>) {
  return {
    default_attachment_ids: [],
    default_body: body,
    default_is_log: is_log,
    default_model: model,
    default_parent_id: parent_id,
    default_partner_ids: partner_ids,
    default_res_id: res_id,
    mail_post_autofollow: true,
    params: {},
  };
}
