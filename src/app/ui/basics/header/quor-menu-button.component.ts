/*
 * Draws the button that opens the side menu and lays a dot over it while something is unread. The
 * total comes from a shared service, which the constructor tells to keep following. A tap goes
 * straight from the template to the menu control.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { UnreadCounts } from '@core/messages/unread-counts';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import { IconComponent } from '../icon/icon.component';

/** Opens the side menu; a dot tells that something is unread. */
@Component({
  selector: 'app-quor-menu-button',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'COMUN_MENU' | translate" (click)="menu.open()">
      <app-icon name="menu-outline" />
      @if (marked() && badge()) {
        <span class="unread"></span>
      }
    </button>
  `,
  styles: `
    .unread {
      position: absolute;
      top: 7px;
      inset-inline-end: 6px;
      box-sizing: content-box;
      width: 10px;
      height: 10px;
      border: 2px solid var(--content-bg);
      border-radius: 50%;
      background: var(--ion-color-danger);
    }
  `,
})
export class QuorMenuButtonComponent {
  private readonly unread = inject(UnreadCounts);
  protected readonly menu = inject(SideMenuControl);

  /**
   * False hides the dot whatever the total; the page header binds it so for its 'plain-menu'
   * start.
   */
  readonly marked = input(true);

  /**
   * A total of 0 is falsy in the template, so it draws no dot.
   */
  protected readonly badge = computed(() => this.unread.counts().total);

  constructor() {
    this.unread.keepFollowing();
  }
}
