import { Component, effect, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { fetchDialogs } from '@core/dialogs/fetch-dialogs';
import { LoadingService } from '@core/dialogs/loading.service';
import { Spoken } from '@core/dialogs/spoken';
import { TranslateService } from '@core/i18n/translate';
import { UtilsService } from '@core/links/utils.service';
import { UnreadCounts } from '@core/messages/unread-counts';
import { isShowing } from '@core/navigation/directions';
import { Entrance } from '@core/navigation/entrance';
import { keepPlace } from '@core/navigation/keep-place';
import { NavigatorService } from '@core/navigation/navigator.service';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import { AppShell } from '@core/phone/app-shell';
import { Phone } from '@core/phone/phone';
import { NotificationpushService } from '@core/push/notificationpush.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { GroupsService } from '@core/session/groups.service';
import { followOtherTabs } from '@core/session/other-tabs';
import { UsersService } from '@core/session/users.service';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { ThemeService } from '@core/settings/theme.service';
import { dropCaretOfLeftFields } from '@core/tools/drop-caret';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { Platform } from '@ionic/angular/platform';
import { CONFIG_PAGE_LOGIN } from '../config';
import { SideMenuComponent } from './side-menu/side-menu.component';

/** Higher than the kit's own handler, lower than those of whatever lies over the screen. */
const BACK_KEY_PRIORITY = 10;
const COVERS = 'ion-loading:not(.ending), ion-alert, ion-modal, ion-popover';
const EXIT_HINT_MS = 3000;
const RESET_LINK = '/web/reset_password';

/** The root of the app: starts it, and answers app links and the back key. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet, SideMenuComponent],
  template: `
    <ion-app [class.in-browser]="!phone.isPhone">
      @defer (when hasMenuCode()) {
        <app-side-menu />
      }
      <ion-router-outlet id="main-content" />
      <div class="unseen" role="log">
        @for (line of spoken.lines(); track line.id) {
          <p>{{ line.text }}</p>
        }
      </div>
    </ion-app>
  `,
})
export class AppComponent {
  private readonly platform = inject(Platform);
  private readonly shell = inject(AppShell);
  private readonly settings = inject(LocalConfigProvider);
  private readonly translate = inject(TranslateService);
  private readonly loading = inject(LoadingService);
  private readonly theme = inject(ThemeService);
  private readonly users = inject(UsersService);
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);
  private readonly links = inject(UtilsService);
  private readonly push = inject(NotificationpushService);
  private readonly groups = inject(GroupsService);
  private readonly entrance = inject(Entrance);
  protected readonly phone = inject(Phone);
  protected readonly menu = inject(SideMenuControl);
  protected readonly spoken = inject(Spoken);

  protected readonly hasMenuCode = signal(false);
  /** Presses of the back key on the start page while the exit hint is up. */
  private backCount = 0;

  constructor() {
    // Created before the first sign-in, it shares the refresh of the user record with whoever signs in.
    inject(UnreadCounts);
    followOtherTabs();
    inject(OdooProvider).warnings.subscribe(({ title, message }) => this.loading.showText(message, title));
    void this.initializeApp();
    this.backButtonEvent();
    effect(() => {
      if (this.menu.enabled() && !this.hasMenuCode()) void this.fetchMenu(this.menu.isOpen());
    });
  }

  private async initializeApp(): Promise<void> {
    await this.platform.ready();
    await this.settings.ready();
    this.shell.onLink((address) => this.openAppLink(address));
    // A browser opens a mailed link as a page of the app.
    if (location.pathname.startsWith(RESET_LINK)) this.openAppLink(location.href);
    this.translate.setFallbackLang(this.settings.getLang());
    this.theme.initThemeLight();
    dropCaretOfLeftFields();
    keepPlace();
    void this.openFirstScreen();
    this.users.getUserState().subscribe((ready) => {
      if (!ready) return;
      // After the sign-in form it is still needed, and there the password isn't stored yet.
      if (this.users.isLogin()) this.entrance.forgetAddress();
      this.push.init();
      this.groups.init();
    });
    void this.shell.hideSplash();
  }

  /** With a stored password the first screen opens at once, and the sign-in follows in the background. */
  private async openFirstScreen(): Promise<void> {
    this.users.initializeUser();
    // A reset link that opened the app has its own screen.
    if (!isShowing(this.router, '/reset-password')) await this.entrance.open();
    // The menu's code waits for the first screen's. A refused sign-in may have ended the stay meanwhile.
    this.menu.enabled.set(this.users.isLogin());
    void fetchDialogs();
  }

  /** `@defer` would not ask again for code that the line has lost: a tap on the menu's button does. */
  private async fetchMenu(isTapped: boolean): Promise<void> {
    try {
      await import('./side-menu/side-menu.component');
      this.hasMenuCode.set(true);
    } catch (failure) {
      console.error(failure);
      if (!isTapped) return;
      this.menu.close();
      this.loading.showError(failure);
    }
  }

  private openAppLink(address: string): void {
    const link = new URL(address, this.settings.getServer());
    if (link.pathname.startsWith(RESET_LINK)) {
      const token = link.searchParams.get('token') ?? link.pathname + link.search;
      void this.router.navigateByUrl('/reset-password', { state: { token } });
    } else if (link.protocol.startsWith('http')) {
      // Addresses of the app's own scheme answer the sign-in with another account, and its plugin reads them.
      this.links.openLink_SocialNetworkLink(address);
    }
  }

  private backButtonEvent(): void {
    this.platform.backButton.subscribeWithPriority(BACK_KEY_PRIORITY, () => {
      // The kit closes the topmost overlay before this, unless that one is ending or must stay for now.
      const overlay = [...document.querySelectorAll<HTMLIonLoadingElement>(COVERS)].at(-1);
      if (overlay) void (overlay.backdropDismiss && overlay.dismiss());
      else if (this.navigator.isAtStart()) void this.leaveOnSecondPress();
      else if (this.router.url === CONFIG_PAGE_LOGIN) void this.shell.exit();
      else this.navigator.onClick_BeforePage();
    });
  }

  private async leaveOnSecondPress(): Promise<void> {
    this.backCount++;
    if (this.backCount === 2) return this.shell.exit();
    if (this.backCount === 1) await this.loading.mention('COMUN_BACK_MSG', EXIT_HINT_MS);
    this.backCount = 0;
  }
}
