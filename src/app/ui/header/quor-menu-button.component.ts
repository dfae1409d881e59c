/*
 * Draws an icon button whose translated label is for assistive technology, and hands its click to
 * the injected `SideMenuControl`, so the component itself keeps no record of whether the menu is
 * open.
 */
import { Component, inject } from '@angular/core';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** Opens the side menu. */
@Component({
  selector: 'app-quor-menu-button',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'COMUN_MENU' | translate" (click)="menu.open()">
      <app-icon name="menu-outline" />
    </button>
  `,
})
export class QuorMenuButtonComponent {
  protected readonly menu = inject(SideMenuControl);
}
