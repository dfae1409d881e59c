import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe } from '@core/i18n/translate';
import { onShowing } from '@core/navigation/page-life';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import { SignOutService } from '@core/session/sign-out.service';
import { UsersService } from '@core/session/users.service';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { idle } from '@core/tools/idle';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SignInService } from '../sign-in.service';
import { LoginNetworksComponent, type NetworkAccount } from './login-networks.component';
import { type LoginView, LoginRequestsComponent } from './login-requests.component';

const fetchRequests = () => import('./login-requests.component');

/**
 * The sign-in screen. It is the first thing that most people wait for, so its own panel does without the forms
 * library; the two other panels bring it along when they are opened.
 */
@Component({
  selector: 'app-login',
  imports: [IconComponent, LoginNetworksComponent, LoginRequestsComponent, TranslatePipe],
  templateUrl: './login.page.html',
  styleUrl: '../../../../theme/velquin/sign-in.css',
  host: { '(window:online)': 'endFormerStay()' },
})
export class LoginPage {
  private readonly settings = inject(LocalConfigProvider);
  private readonly signIn = inject(SignInService);
  private readonly loading = inject(LoadingService);
  private readonly menu = inject(SideMenuControl);
  private readonly router = inject(Router);
  private readonly signOut = inject(SignOutService);
  private readonly users = inject(UsersService);

  protected readonly viewForm = signal<LoginView>('login');
  protected readonly data = { user: signal(''), pass: signal('') };
  protected readonly passwordType = signal<'password' | 'text'>('password');
  protected readonly passwordIcon = computed(() =>
    this.passwordType() === 'password' ? 'eye-off-outline' : 'eye-outline',
  );
  /** Rises each time the screen is shown. */
  protected readonly showing = signal(0);
  protected readonly hasNetworksCode = signal(false);
  private readonly signingIn = new OneAtATime();
  /** One sign-in at a time, and none before an earlier session has ended. */
  protected readonly busy = computed(() => this.signingIn.busy() || this.signOut.running());
  protected readonly canLogin = computed(() => !!this.data.user() && !!this.data.pass() && !this.busy());

  constructor() {
    onShowing((opened) => {
      // A look at the settings, the terms or a keeper of passwords costs nobody what they have typed.
      if (opened) this.data.user.update((typed) => typed || this.settings.getUser());
      this.menu.enabled.set(false);
      this.showing.update((times) => times + 1);
      void this.fetchRest();
    });
  }

  /** The line is back. A sign-in does it by itself. */
  protected endFormerStay(): void {
    if (!this.busy() && !this.users.isLogin()) this.users.endFormerStay();
  }

  protected async onClick_viewForm(view: LoginView): Promise<void> {
    try {
      if (view !== 'login') await fetchRequests();
      this.viewForm.set(view);
    } catch (failure) {
      this.loading.showError(failure);
    }
  }

  protected hideShowPassword(): void {
    if (!this.busy()) this.passwordType.update((type) => (type === 'password' ? 'text' : 'password'));
  }

  protected async onClick_Login(): Promise<void> {
    if (!this.canLogin()) return;
    if (await this.signingIn.run(() => this.signIn.signIn(this.data.user(), this.data.pass()))) this.data.pass.set('');
  }

  /** The token is a password: it never shows, and the form forgets it when the sign-in ends. */
  protected async onClick_LoginNetwork({ login, token }: NetworkAccount): Promise<void> {
    this.passwordType.set('password');
    this.data.user.set(login);
    this.data.pass.set(token);
    await this.onClick_Login();
    this.data.pass.set('');
  }

  protected onClick_Config(): void {
    void this.router.navigateByUrl('/config');
  }

  /** `@defer` would not ask again for code that the line has lost: the next showing or tap does. */
  private async fetchRest(): Promise<void> {
    await idle();
    await Promise.allSettled([
      import('./login-networks.component').then(() => this.hasNetworksCode.set(true)),
      fetchRequests(),
    ]);
  }
}
