import { Component, inject, input, output } from '@angular/core';
import { type AbstractControl, NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { isUnanswered } from '@core/server/failures';
import { UsersService } from '@core/session/users.service';
import { isEmail } from '@core/tools/email';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** The sign-in screen's panels; one is shown at a time. */
export type LoginView = 'login' | 'register' | 'resetPassword';

const email = ({ value }: AbstractControl) => (isEmail(value) ? null : { email: true });

/**
 * The sign-in screen's panels for a new account and for a new password: the server answers both with a mail. It stays
 * while the sign-in panel is shown, and keeps what was typed.
 */
@Component({
  selector: 'app-login-requests',
  imports: [IconComponent, ReactiveFormsModule, TranslatePipe],
  templateUrl: './login-requests.component.html',
  styleUrl: '../../../../theme/velquin/sign-in.css',
})
export class LoginRequestsComponent {
  private readonly users = inject(UsersService);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly forms = inject(NonNullableFormBuilder);

  readonly view = input.required<LoginView>();
  /** The user wants the sign-in panel, or the request went through. */
  readonly done = output();

  protected readonly registerForm = this.forms.group({
    login: ['', email],
    name: ['', Validators.required],
    term: [false, Validators.requiredTrue],
  });
  protected readonly resetPasswordForm = this.forms.group({ login: ['', email] });
  private readonly asking = new OneAtATime();
  protected readonly busy = this.asking.busy;
  /** The address whose registration got no answer last. */
  private unanswered = '';

  protected onClick_DoRegister(): Promise<void> {
    const { login, name } = this.registerForm.getRawValue();
    return this.asking.run(() =>
      this.ask(() => this.register(login, name), 'LOGIN_MSG_LOADINGREGISTER', 'LOGIN_REGISTER_MSG'),
    );
  }

  protected onClick_DoResetPassword(): Promise<void> {
    const { login } = this.resetPasswordForm.getRawValue();
    return this.asking.run(() =>
      this.ask(() => this.users.getResetPass(login), 'LOGIN_RESETPASS_LOADDING', 'LOGIN_REGISTER_RESETPASS_MSG'),
    );
  }

  protected onClick_Term(): void {
    void this.router.navigateByUrl('/terms');
  }

  /** That an address is taken doesn't tell by whom: it may be by the registration whose answer was lost. */
  private async register(login: string, name: string): Promise<unknown> {
    try {
      const answer = await this.users.register(login, name);
      const isInDoubt = typeof answer === 'string' && login === this.unanswered;
      return isInDoubt ? `${answer}\n${this.text('LOGIN_REGISTER_MSG_DOUBT')}` : answer;
    } catch (failure) {
      if (isUnanswered(failure)) this.unanswered = login;
      throw failure;
    }
  }

  /** The server says yes, or why not. */
  private async ask(request: () => Promise<unknown>, during: TextKey, sent: TextKey): Promise<void> {
    try {
      const answer = await this.loading.during(request(), during);
      if (answer === true || answer === 1) {
        this.loading.showText(this.text(sent));
        this.done.emit();
      } else if (typeof answer === 'string' && answer) this.loading.showText(answer);
      else this.loading.showError(this.text('COMUN_LOADING_DATA_ERROR'));
    } catch {
      this.loading.showError(this.text('LOGIN_MSG_ERROR_DB'));
    }
  }

  private text(key: TextKey): string {
    return this.translate.instant(key);
  }
}
