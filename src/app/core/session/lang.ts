import { CONFIG_HAS_WEBSITE } from '../../../config';
import type { SignInReply } from '../server/odoo-rpc.service';
import type { OdooProvider } from '../server/odoo.provider';
import { isSaved } from '../server/results';
import type { LocalConfigProvider } from '../settings/local-config.provider';

/** Keeps the languages of the interface, the server user and the session context together. */
export const Lang = {
  /** The interface follows the server user who signed in. */
  setLoginLang(odoo: OdooProvider, settings: LocalConfigProvider, reply: SignInReply, guest = false): void {
    if (reply.user_context?.lang) Lang.setLang(odoo, settings, reply.user_context.lang);
    if (guest) void Lang.setWebsiteLang(odoo, 'es_ES');
  },

  /** `code` is the server's, such as "es_ES". */
  setLang(odoo: OdooProvider, settings: LocalConfigProvider, code: string): void {
    settings.setLang(code.slice(0, 2));
    void Lang.setBackEndLang(odoo, code);
    if (CONFIG_HAS_WEBSITE) void Lang.setWebsiteLang(odoo, code);
  },

  async setBackEndLang(odoo: OdooProvider, code: string): Promise<void> {
    const { session } = odoo;
    try {
      const answer = await odoo.objectupdate('res.users', odoo.getContext().uid ?? 0, { lang: code });
      if (!isSaved(answer)) throw new Error(`The server keeps another language than ${code}.`);
      if (!session.aborted) odoo.setContextLang(code);
    } catch (error) {
      console.error(error);
    }
  },

  async setWebsiteLang(odoo: OdooProvider, code: string): Promise<void> {
    await odoo.sendRequestGetChangeWebsiteLang('/website/lang/', code).catch((error) => console.error(error));
  },
};
