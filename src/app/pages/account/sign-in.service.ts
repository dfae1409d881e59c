import { inject, Injectable } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { TranslateService } from '@core/i18n/translate';
import { Entrance } from '@core/navigation/entrance';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import { HttpFailure, isWrongLogin } from '@core/server/failures';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { CONFIG_MINIMUM_ALLOWED_VERSION } from '../../../config';

/** How a sign-in ended. */
enum Outcome {
  SignedIn = 1,
  ServerFailure = 0,
  WrongUser = -1,
  OtherFailure = -10,
}

/** The way in that the account screens share: signs in and opens the first screen, or tells what failed. */
@Injectable({ providedIn: 'root' })
export class SignInService {
  private readonly odoo = inject(OdooProvider);
  private readonly users = inject(UsersService);
  private readonly settings = inject(LocalConfigProvider);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly menu = inject(SideMenuControl);
  private readonly entrance = inject(Entrance);

  /** Tells whether it went through. */
  async signIn(user: string, password: string): Promise<boolean> {
    const outcome = await this.loading.during(this.login(user, password));
    this.processLogin(outcome);
    return outcome === Outcome.SignedIn;
  }

  /** Rejects where the server doesn't let the account in. Nobody is signed in by it. */
  prove(user: string, password: string): Promise<void> {
    return this.odoo.proveAccount(this.settings.getServer(), user, password, CONFIG_MINIMUM_ALLOWED_VERSION);
  }

  private async login(user: string, password: string): Promise<Outcome> {
    try {
      // It may be their own name, mistyped.
      if (this.entrance.awaitsAnother(user)) await this.prove(user, password);
      const server = this.settings.getServer();
      await this.users.login(server, user, password, CONFIG_MINIMUM_ALLOWED_VERSION, this.entrance.awaits(user));
      const record = await this.users.getUser(true);
      // Every screen reads the record from the device.
      if ((await record.save()) < 0) return Outcome.OtherFailure;
      // From here on the app counts as signed in.
      await this.settings.setPass(password);
      return Outcome.SignedIn;
    } catch (failure) {
      return outcomeOf(failure);
    }
  }

  private processLogin(outcome: Outcome): void {
    if (outcome === Outcome.SignedIn) {
      void this.entrance.open();
      this.entrance.forgetAddress();
      this.menu.enabled.set(true);
    } else if (outcome === Outcome.ServerFailure) this.showError('LOGIN_MSG_ERROR_CNX');
    else if (outcome === Outcome.WrongUser) this.showError('LOGIN_MSG_ERROR_USER');
    else this.showError('LOGIN_MSG_ERROR');
  }

  private showError(key: TextKey): void {
    this.loading.showError(this.translate.instant(key));
  }
}

function outcomeOf(failure: unknown): Outcome {
  if (isWrongLogin(failure)) return Outcome.WrongUser;
  if (failure instanceof HttpFailure && failure.statusText === 'Internal Server Error') return Outcome.ServerFailure;
  return Outcome.OtherFailure;
}
