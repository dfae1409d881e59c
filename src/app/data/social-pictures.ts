import { inject, Injectable, signal } from '@angular/core';
import { pictureAddress } from '@core/links/picture-address';
import { LocalConfigProvider } from '@core/settings/local-config.provider';

const PEOPLE = ['res.users', 'res.partner'];

/** Addresses of the pictures on cards and profiles; a record without an id has the app's own picture. */
@Injectable({ providedIn: 'root' })
export class SocialPictures {
  private readonly settings = inject(LocalConfigProvider);

  private readonly renewedAt = signal(0);

  /** 48 by 48 without a width. */
  address(model: string, id: number | false | undefined, width?: number, height?: number, field?: string): string {
    if (!id) return `assets/imgs/${PEOPLE.includes(model) ? 'user-avatar' : 'placeholder'}.svg`;
    return this.fresh(
      pictureAddress(this.settings, model, id, { field, size: width ? [width, height ?? 0] : [48, 48] }),
    );
  }

  /** A partner's cover in full size; nothing without a partner. */
  cover(partnerId: number | false | undefined): string | undefined {
    if (!partnerId) return undefined;
    return this.fresh(`${pictureAddress(this.settings, 'res.partner', partnerId, { field: 'background_image' })}/`);
  }

  /** Call it after a picture was saved: at its old address the browser would go on showing the old one. */
  renew(): void {
    this.renewedAt.set(Date.now());
  }

  private fresh(address: string): string {
    return this.renewedAt() ? `${address}?unique=${this.renewedAt()}` : address;
  }
}
