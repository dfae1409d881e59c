/*
 * Draws a round icon or picture, with a coloured dot for presence. An icon wins over any picture;
 * without one, a partner's id leads to an address on the server, and without an id the given image
 * is used. The status is put on the host as an attribute, and the styles draw the dot from it
 * alone.
 */
import { Component, computed, inject, input } from '@angular/core';
import { pictureAddress } from '@core/links/picture-address';
import type { Text } from '@core/server/types';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { userPicture } from '@ui/basics/picture/user-picture';

/** A round picture with the person's presence, or an icon in its place; `--size` is 52 unless told. */
@Component({
  selector: 'app-face',
  imports: [IconComponent, InsteadDirective],
  template: `
    @if (icon(); as name) {
      <app-icon [name]="name" />
    } @else {
      <img alt="" loading="lazy" instead="assets/imgs/user-avatar.svg" [src]="picture()" />
    }
  `,
  styles: `
    :host {
      position: relative;
      display: grid;
      flex: none;
      place-items: center;
      width: var(--size, 52px);
      height: var(--size, 52px);
      border-radius: 50%;
      background: var(--vq-fill);
      color: var(--vq-act);
    }
    img {
      position: absolute;
      width: 100%;
      height: 100%;
      border-radius: 50%;
    }
    :host([data-status='online']) {
      --dot: #4caf50;
    }
    :host([data-status='away']) {
      --dot: #ffeb3b;
    }
    :host([data-status='offline']) {
      --dot: #9e9e9e;
    }
    :host([data-status='online'])::after,
    :host([data-status='away'])::after,
    :host([data-status='offline'])::after {
      content: '';
      position: absolute;
      inset: auto 0 0 auto;
      width: 12px;
      height: 12px;
      border-radius: 50%;
      background: var(--dot);
      box-shadow:
        0 0 0 2px var(--content-bg),
        inset 0 0 0 1px rgb(0 0 0 / 0.25);
    }
  `,
  host: { '[attr.data-status]': 'status() || null' },
})
export class FaceComponent {
  private readonly settings = inject(LocalConfigProvider);

  /** Whose picture the server is asked for; or the picture itself, in Base64. */
  readonly partnerId = input<number>();
  /**
   * Counts only while there is no `partnerId`; with both set, the picture comes from the server.
   */
  readonly image = input<Text>();
  readonly icon = input<IconName>();
  /**
   * An empty status removes the attribute. Values other than 'online', 'away' and 'offline' match
   * no style here and show no dot.
   */
  readonly status = input<Text>();

  /**
   * The template reads this only in the branch without an icon, so a face with an icon works out
   * no address.
   */
  protected readonly picture = computed(() => {
    const id = this.partnerId();
    // A missing id and an id of 0 both end here. Any falsy image is passed on as undefined.
    if (!id) return userPicture({ image: this.image() || undefined });
    return pictureAddress(this.settings, 'res.partner', id, { field: 'image_small', size: [64, 64] });
  });
}
