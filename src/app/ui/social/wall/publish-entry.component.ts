/*
 * Draws one wide button with the user's picture and a prompt, which leads to the screen for
 * writing. It holds no draft and publishes nothing; the tap only navigates and takes the user
 * along.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import type { Users } from '@core/database/users';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { userPicture } from '@ui/basics/picture/user-picture';

/** Invites to write a post. */
@Component({
  selector: 'publish-entry',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button type="button" (click)="onClick_publish()">
      <img class="avatar" alt="" [src]="picture()" />
      <span class="whole-words">{{ 'WALL_PUBLISH_PH' | translate }}</span>
      <span class="icons"><app-icon name="camera-outline" /><app-icon name="images-outline" /></span>
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--vq-space-3);
      width: 100%;
      min-height: 60px;
      padding: 0 var(--vq-space-3);
      color: var(--vq-ink-soft);
      outline-offset: -2px !important; /* the card's edge would cover it */
    }
    .icons {
      display: flex;
      gap: var(--vq-space-3);
      margin-inline-start: auto;
      color: var(--vq-act);
    }
  `,
})
export class PublishEntryComponent {
  private readonly router = inject(Router);

  readonly user = input.required<Users>();

  protected readonly picture = computed(() => userPicture(this.user()));

  protected onClick_publish(): void {
    // The user travels in the navigation state, so the address does not show it and opening that
    // address directly brings none. The browser stores a copy of this state, so a user read back
    // from `history.state` has its fields but not the methods of its class.
    void this.router.navigateByUrl('/app/wall/publish', { state: { user: this.user() } });
  }
}
