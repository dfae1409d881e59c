import { Component, inject, signal } from '@angular/core';
import { type AbstractControl, NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { NavigatorService } from '@core/navigation/navigator.service';
import { onShowing, type OpeningState } from '@core/navigation/page-life';
import { readFailureKey } from '@core/server/failure-words';
import { SignOutService } from '@core/session/sign-out.service';
import { UsersService } from '@core/session/users.service';
import { Newest } from '@core/tools/newest';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CONFIG_PAGE_LOGIN } from '../../../../config';
import { SignInService } from '../sign-in.service';

/** Sets a new password with the token of a mailed link, and signs in with it. */
@Component({
  selector: 'app-reset-password',
  imports: [IconComponent, ReactiveFormsModule, TranslatePipe],
  templateUrl: './reset-password.page.html',
  styleUrls: ['../../../../theme/velquin/sign-in.css', './reset-password.page.css'],
})
export class ResetPasswordPage {
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);
  private readonly users = inject(UsersService);
  private readonly signIn = inject(SignInService);
  private readonly signOut = inject(SignOutService);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);

  protected readonly token = signal('');
  /** The account's login and its owner's name, as the server knows them by the token. */
  protected readonly email = signal('');
  protected readonly name = signal('');
  private readonly runner = injectActionRunner();
  protected readonly busy = this.runner.isBusy;
  protected readonly registerForm = inject(NonNullableFormBuilder).group(
    { password: ['', Validators.required], confirm_password: ['', Validators.required] },
    { validators: passwordsMatch },
  );
  private readonly lookups = new Newest();

  constructor() {
    // Another link may come while the screen is open.
    onShowing((opened) => this.takeToken(opened));
  }

  protected async onClick_ResetPass(): Promise<void> {
    const { password, confirm_password: confirmation } = this.registerForm.getRawValue();
    const email = this.email();
    await this.runner.run({
      run: () => this.resetPassword(email, password, confirmation),
      leave: () => (email ? this.enter(email, password) : this.leave()),
    });
  }

  /** A used link has nothing else to offer, and not every phone has a back key. */
  protected leave(): void {
    this.navigator.onClick_BeforePage();
  }

  private async enter(email: string, password: string): Promise<void> {
    // The open pages and the notices belong to whoever is signed in, perhaps somebody else.
    if (this.users.isLogin()) await this.signOut.signOut();
    await this.signIn.signIn(email, password);
  }

  private takeToken(opened?: OpeningState): void {
    const token = opened?.['token'] as string | undefined;
    if (token) {
      this.token.set(token);
      void this.init(token);
    } else if (!this.token()) void this.router.navigateByUrl(CONFIG_PAGE_LOGIN);
  }

  /** Asks whose account the token opens. */
  private async init(token: string): Promise<void> {
    const isNewest = this.lookups.start();
    this.email.set('');
    this.name.set('');
    this.registerForm.reset();
    try {
      const { login, name, error } = (await this.loading.during(this.users.getTokenInfo(token))) || {};
      if (!isNewest()) return;
      if (error || !login) return this.showError('COMUN_DIALOG_ERROR_TITLE');
      this.email.set(login);
      this.name.set(name || '');
    } catch (failure) {
      if (isNewest()) this.showError(readFailureKey(failure));
    }
  }

  /** A link works once: where the answer was lost, the password holds if it opens the account. */
  private async resetPassword(email: string, password: string, confirmation: string): Promise<void> {
    const resetting = this.users.resetPass(password, confirmation, this.token());
    const answer = await resetting.catch(() => this.translate.instant('LOGIN_MSG_ERROR_DB'));
    if (answer === true || answer === 1) return;
    const refusal = (typeof answer === 'string' && answer) || this.translate.instant('COMUN_LOADING_DATA_ERROR');
    await this.signIn.prove(email, password).catch(() => {
      throw refusal;
    });
  }

  private showError(key: TextKey): void {
    this.loading.showError(this.translate.instant(key));
  }
}

function passwordsMatch(form: AbstractControl): { passwordMismatch: true } | null {
  const { password, confirm_password: confirmation } = form.value as Record<string, string>;
  return password === confirmation ? null : { passwordMismatch: true };
}
