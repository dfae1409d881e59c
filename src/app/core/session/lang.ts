import { inject, Injectable } from '@angular/core';
import { CONFIG_HAS_WEBSITE } from '../../../config';
import { HttpFailure } from '../server/failures';
import type { SignInReply } from '../server/odoo-rpc.service';
import { OdooProvider } from '../server/odoo.provider';
import { saved } from '../server/results';
import { deviceStore } from '../settings/device-store';
import { STORAGE_KEY_CHOSEN_LANG } from '../settings/keys';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { Rerun } from '../tools/rerun';
import { Retries } from '../tools/retries';

/** Keeps the languages of the interface, the server user and the session context together: the last choice wins. */
@Injectable({ providedIn: 'root' })
export class Lang {
  private readonly odoo = inject(OdooProvider);
  private readonly settings = inject(LocalConfigProvider);

  /** The server may take two writes in any order, so one follows the other. */
  private readonly saving = new Rerun(() => this.save());
  private readonly retries = new Retries(() => void (this.settings.isLogin() && this.saving.run()));

  /** The interface follows the server user who signed in, unless the server doesn't know of their last choice yet. */
  setLoginLang({ user_context }: SignInReply): void {
    const code = deviceStore.get(this.choice()) || user_context?.lang;
    if (code) this.settings.setLang(code.slice(0, 2));
    void this.saving.run();
  }

  /** `code` is the server's, such as "es_ES". */
  setLang(code: string): void {
    this.settings.setLang(code.slice(0, 2));
    deviceStore.set(this.choice(), code);
    void this.saving.run();
    if (CONFIG_HAS_WEBSITE) void this.setWebsiteLang(code);
  }

  /** Where the device holds what the signed-in user has chosen, until the server has it too. */
  private choice(): string {
    return STORAGE_KEY_CHOSEN_LANG + this.settings.getUser();
  }

  /** What the line has failed is tried again, and what the server has refused after the next sign-in. */
  private async save(): Promise<void> {
    const choice = this.choice();
    const lang = deviceStore.get(choice);
    if (!lang) return;
    try {
      await saved(this.odoo.objectupdate('res.users', this.odoo.getContext().uid ?? 0, { lang }));
      if (deviceStore.get(choice) === lang) deviceStore.remove(choice);
      this.odoo.setContextLang(lang);
    } catch (failure) {
      console.error(failure);
      if (failure instanceof HttpFailure) this.retries.plan();
    }
  }

  private async setWebsiteLang(code: string): Promise<void> {
    await this.odoo.sendRequestGetChangeWebsiteLang('/website/lang/', code).catch((error) => console.error(error));
  }
}
