import { inject, Injectable } from '@angular/core';
import { CONFIG_HAS_WEBSITE } from '../../../config';
import type { SignInReply } from '../server/odoo-rpc.service';
import { OdooProvider } from '../server/odoo.provider';
import { isSaved } from '../server/results';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { Rerun } from '../tools/rerun';

/** Keeps the languages of the interface, the server user and the session context together: the last choice wins. */
@Injectable({ providedIn: 'root' })
export class Lang {
  private readonly odoo = inject(OdooProvider);
  private readonly settings = inject(LocalConfigProvider);

  /** Chosen in a session, but not yet the server user's. */
  private unsaved?: { code: string; session: AbortSignal };
  /** The server may take two writes in any order, so one follows the other. */
  private readonly saving = new Rerun(() => this.save());

  /** The interface follows the server user who signed in, unless another language was chosen meanwhile. */
  setLoginLang({ user_context }: SignInReply, guest = false): void {
    if (this.unsaved?.session === this.odoo.session) void this.saving.run();
    else if (user_context?.lang) this.settings.setLang(user_context.lang.slice(0, 2));
    if (guest) void this.setWebsiteLang('es_ES');
  }

  /** `code` is the server's, such as "es_ES". */
  setLang(code: string): void {
    this.settings.setLang(code.slice(0, 2));
    void this.setBackEndLang(code);
    if (CONFIG_HAS_WEBSITE) void this.setWebsiteLang(code);
  }

  setBackEndLang(code: string): Promise<void> {
    this.unsaved = { code, session: this.odoo.session };
    return this.saving.run();
  }

  async setWebsiteLang(code: string): Promise<void> {
    await this.odoo.sendRequestGetChangeWebsiteLang('/website/lang/', code).catch((error) => console.error(error));
  }

  /** What couldn't be saved is tried again after the next sign-in. */
  private async save(): Promise<void> {
    const choice = this.unsaved;
    if (!choice || choice.session.aborted) return;
    const { code, session } = choice;
    try {
      const answer = await this.odoo.objectupdate('res.users', this.odoo.getContext().uid ?? 0, { lang: code });
      if (!isSaved(answer)) throw new Error(`The server keeps another language than ${code}.`);
      if (session.aborted) return;
      this.odoo.setContextLang(code);
      if (this.unsaved === choice) this.unsaved = undefined;
    } catch (error) {
      console.error(error);
    }
  }
}
