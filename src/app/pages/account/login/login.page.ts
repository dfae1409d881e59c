import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { asRoot } from '@core/navigation/directions';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import { HttpFailure, OdooError } from '@core/server/failures';
import { SignOutService } from '@core/session/sign-out.service';
import { UsersService } from '@core/session/users.service';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { IconComponent } from '@ui/icon/icon.component';
import { CONFIG_MINIMUM_ALLOWED_VERSION, CONFIG_PAGE_BACKEND_START } from '../../../../config';
import { LoginRequestsComponent, type RequestView } from './login-requests.component';

/** How a sign-in ended. */
enum Outcome {
  SignedIn = 1,
  ServerFailure = 0,
  WrongUser = -1,
  OtherFailure = -10,
}

/**
 * The sign-in screen. It is the first thing that most people wait for, so its own panel does without the forms
 * library; the two other panels bring it along when they are opened.
 */
@Component({
  selector: 'app-login',
  imports: [IconComponent, LoginRequestsComponent, TranslatePipe],
  templateUrl: './login.page.html',
  styleUrl: '../../../../theme/velquin/sign-in.css',
})
export class LoginPage {
  private readonly users = inject(UsersService);
  private readonly settings = inject(LocalConfigProvider);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly menu = inject(SideMenuControl);
  private readonly router = inject(Router);
  private readonly signOut = inject(SignOutService);

  protected readonly viewForm = signal<'login' | RequestView>('login');
  protected readonly data = { user: signal(''), pass: signal('') };
  protected readonly passwordType = signal<'password' | 'text'>('password');
  protected readonly passwordIcon = computed(() =>
    this.passwordType() === 'password' ? 'eye-off-outline' : 'eye-outline',
  );
  private readonly signingIn = signal(false);
  /** One sign-in at a time, and none before an earlier session has ended. */
  private readonly busy = computed(() => this.signingIn() || this.signOut.running());
  protected readonly canLogin = computed(() => !!this.data.user() && !!this.data.pass() && !this.busy());

  ionViewWillEnter(): void {
    this.data.user.set(this.settings.getUser());
    this.menu.enabled.set(false);
  }

  protected onClick_viewForm(view: 'login' | RequestView): void {
    this.viewForm.set(view);
  }

  protected hideShowPassword(): void {
    this.passwordType.update((type) => (type === 'password' ? 'text' : 'password'));
  }

  protected async onClick_Login(): Promise<void> {
    if (!this.canLogin()) return;
    this.signingIn.set(true);
    this.loading.show('COMUN_LOADING');
    this.processLogin(await this.login(this.data.user(), this.data.pass()));
    this.signingIn.set(false);
  }

  protected onClick_Config(): void {
    void this.router.navigateByUrl('/config');
  }

  private async login(user: string, password: string): Promise<Outcome> {
    try {
      await this.users.login(this.settings.getServer(), user, password, CONFIG_MINIMUM_ALLOWED_VERSION);
      await this.users.getUser(true);
    } catch (failure) {
      return outcomeOf(failure);
    }
    // From here on the app counts as signed in.
    this.settings.setPass(password);
    return Outcome.SignedIn;
  }

  private processLogin(outcome: Outcome): void {
    if (outcome === Outcome.SignedIn) {
      this.loading.hide();
      this.data.pass.set('');
      void this.router.navigateByUrl(CONFIG_PAGE_BACKEND_START, asRoot);
      this.menu.enabled.set(true);
    } else if (outcome === Outcome.ServerFailure) this.showError('LOGIN_MSG_ERROR_CNX');
    else if (outcome === Outcome.WrongUser) this.showError('LOGIN_MSG_ERROR_USER');
    else this.showError('LOGIN_MSG_ERROR');
  }

  private showError(key: string): void {
    this.loading.showError(this.translate.instant(key));
  }
}

function outcomeOf(failure: unknown): Outcome {
  if (failure instanceof OdooError && failure.title === 'wrong_login') return Outcome.WrongUser;
  if (failure instanceof HttpFailure && failure.statusText === 'Internal Server Error') return Outcome.ServerFailure;
  return Outcome.OtherFailure;
}
