/*
 * Shows a notice with one button, which switches the side menu off and goes to the sign-in page. A
 * position handed in by the parent travels along with that navigation.
 */
import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { asRoot } from '@core/navigation/directions';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import type { PositionRecoveryInterface } from '@data/links/recovery-position';
import { CONFIG_PAGE_LOGIN } from '../../../../config';
import { IconComponent } from '../icon/icon.component';

/** Tells a guest that the screen is for signed-in users, and leads to the sign-in. */
@Component({
  selector: 'need-login',
  imports: [IconComponent, TranslatePipe],
  template: `
    <app-icon name="person-circle-outline" />
    <p>{{ 'COMUN_USER_GUEST_NEEDLOGIN' | translate }}</p>
    <button type="button" class="button" (click)="onClick_LogIn()">
      {{ 'TAMSEL_LOGIN_BUTTON1_LABEL' | translate }}
    </button>
  `,
  styleUrl: '../info-box/info-box.css',
  styles: 'app-icon, p { opacity: 0.7; }',
})
export class NeedLoginComponent {
  private readonly menu = inject(SideMenuControl);
  private readonly router = inject(Router);

  readonly recoveryPosition = input<PositionRecoveryInterface>();

  protected onClick_LogIn(): void {
    this.menu.enabled.set(false);
    // Passed as navigation state, so it does not appear in the address; its value is undefined
    // when the parent binds no position.
    const state = { recoveryPosition: this.recoveryPosition() };
    // `state` stands after the spread, so it is added to the options of `asRoot`. The promise is
    // not awaited, and the menu is told to close without waiting for the new page.
    void this.router.navigateByUrl(CONFIG_PAGE_LOGIN, { ...asRoot, state });
    this.menu.close();
  }
}
