import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { isStartPage } from '@core/navigation/asked-address';
import { asRoot } from '@core/navigation/directions';
import { KeptForms } from '@core/navigation/kept-forms';
import { NavigatorService } from '@core/navigation/navigator.service';
import { platformName } from '@core/phone/phone';
import { UsersService } from '@core/session/users.service';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { filter, map } from 'rxjs';
import { CONFIG_PAGE_BACKEND_START } from '../../../config';

interface TabItem {
  title: TextKey;
  url: string;
  tab: string;
  icon: IconName;
}

/** The frame of every signed-in screen: the screen of the address, and the tab bar below it. */
@Component({
  selector: 'app-tabs',
  imports: [IconComponent, IonRouterOutlet, ReadFailureComponent, TranslatePipe],
  templateUrl: './tabs.page.html',
  styleUrl: './tabs.page.css',
  host: { '(window:keyboardWillShow)': 'isTyping.set(true)', '(window:keyboardWillHide)': 'isTyping.set(false)' },
})
export class TabsPage {
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);
  private readonly forms = inject(KeptForms);
  protected readonly users = inject(UsersService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly appTabs: TabItem[] = [
    { title: 'COMUN_HOMEPAGE', url: CONFIG_PAGE_BACKEND_START, tab: 'home', icon: 'home-custom' },
    { title: 'MENU_ITEM_GROUPS', url: '/app/groups', tab: 'groups', icon: 'groups-custom' },
    { title: 'MENU_ITEM_PRODUCTS', url: '/app/services', tab: 'services', icon: 'products-custom' },
    { title: 'MENU_ITEM_BUSINESS', url: '/app/business', tab: 'business', icon: 'business-custom' },
    { title: 'MENU_ITEM_PROFESSIONALS', url: '/app/professionals', tab: 'professionals', icon: 'professionals-custom' },
    { title: 'MENU_ITEM_CREATE', url: '/app/create', tab: 'create', icon: 'add-circle-outline' },
  ];

  private readonly address = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map((end) => end.urlAfterRedirects),
    ),
    { initialValue: this.router.url },
  );
  /** The word after "/app/": the tab of that name is marked. */
  protected readonly area = computed(() => this.address().split(/[/?#]/)[2]);
  /** The frame tells why the sign-in doesn't come. The start page does so itself. */
  protected readonly tellsFailure = computed(() => !!this.users.signInFailure() && !isStartPage(this.address()));

  /** The phone's keyboard is open and leaves the screen little room. */
  protected readonly isTyping = signal(false);

  constructor() {
    if (platformName() === 'ios') void this.listenForSwipes();
  }

  /** Opens the tab's own address, never the screen last seen in it. */
  protected navegation(url: string): void {
    void this.router.navigateByUrl(url, asRoot);
  }

  /** An iPhone has no back key, and screens that begin with the menu have no arrow. */
  private async listenForSwipes(): Promise<void> {
    const { onSwipeBack } = await import('@core/navigation/swipe-back');
    const mayGoBack = () => !this.navigator.isAtStart() && !this.forms.isTyping();
    onSwipeBack(this.host, mayGoBack, () => this.navigator.onClick_BeforePage());
  }
}
