import { Component, input } from '@angular/core';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BackBtnComponent } from './back-btn.component';
import { QuorMenuButtonComponent } from './quor-menu-button.component';
import { ScrollsAlongDirective } from './scrolls-along.directive';

/**
 * The head of a screen: the way out at the start, the title, the screen's buttons at the end.
 * What carries the attribute `below` (search, toolbar, tabs) stands under them and stays while the page scrolls,
 * but on a phone held sideways.
 */
@Component({
  selector: 'app-page-header',
  imports: [BackBtnComponent, IonHeader, IonToolbar, QuorMenuButtonComponent, ScrollsAlongDirective],
  template: `
    <ion-header>
      <ion-toolbar>
        <div class="header-bar" [class.btn-icon]="big()">
          @if (start() === 'menu') {
            <app-quor-menu-button />
          } @else if (start() === 'plain-menu') {
            <app-quor-menu-button [marked]="false" />
          } @else if (start() === 'back') {
            <app-back-btn />
          }
          @if (big()) {
            <span class="push"></span>
          } @else if (title()) {
            <h1>{{ title() }}</h1>
          }
          <ng-content />
        </div>
        @if (big()) {
          <h1>{{ title() }}</h1>
        }
      </ion-toolbar>
      <div scrollsAlong><ng-content select="[below]" /></div>
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
    /* there, no buttons stand over it */
    @media (max-height: 480px) and (min-width: 560px) {
      .scrolls-along:not(:empty) {
        padding-top: var(--vq-space-2);
      }
    }
  `,
})
export class PageHeaderComponent {
  /** Already translated. Without one, what stands inside takes its room. */
  readonly title = input('');
  /** A plain menu button has no dot: for screens that show what is unread themselves. */
  readonly start = input<'menu' | 'plain-menu' | 'back' | 'none'>('back');
  /** Puts the title under the buttons, where there are too many for one line. */
  readonly big = input(false);
}
