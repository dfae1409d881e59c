import { inject, Injectable } from '@angular/core';
import { pictureAddress } from '@core/links/picture-address';
import { LocalConfigProvider } from '@core/settings/local-config.provider';

const PEOPLE = ['res.users', 'res.partner'];

/** Addresses of the pictures on cards and profiles; a record without an id has the app's own picture. */
@Injectable({ providedIn: 'root' })
export class SocialPictures {
  private readonly settings = inject(LocalConfigProvider);

  /** 48 by 48 without a width. */
  address(model: string, id: number | false | undefined, width?: number, height?: number, field?: string): string {
    if (!id) return `assets/imgs/${PEOPLE.includes(model) ? 'user-avatar' : 'placeholder'}.svg`;
    return pictureAddress(this.settings, model, id, { field, size: width ? [width, height ?? 0] : [48, 48] });
  }
}
