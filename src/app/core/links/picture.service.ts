import { inject, Injectable } from '@angular/core';
import { Camera, type PictureOptions } from '../phone/camera';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { pictureAddress } from './picture-address';

/** Enough for a whole screen, and quickly sent on a thin line. */
const RECORD_PICTURE: PictureOptions = { quality: 75, side: 1600, editing: false };

/** Takes pictures for records and knows the addresses of the server's. */
@Injectable({ providedIn: 'root' })
export class PictureService {
  private readonly camera = inject(Camera);
  private readonly settings = inject(LocalConfigProvider);

  /** A data URL; rejects when the user takes none. */
  takeCameraPicture(): Promise<string> {
    return this.camera.take(RECORD_PICTURE);
  }

  pickGalleryPicture(): Promise<string> {
    return this.camera.pick(RECORD_PICTURE);
  }

  getImageURL(id: number, model: string, field = 'image', width?: number, height?: number): string {
    return pictureAddress(this.settings, model, id, { field, size: width === undefined ? undefined : [width, height] });
  }

  /** The bare Base64 part of a data URL, which is what the server's picture fields take. */
  subStringBase64(text: string): string {
    const mark = text.indexOf('base64,');
    return mark > 0 ? text.slice(mark + 'base64,'.length) : text;
  }

  /** @public The address inside a cover's CSS value such as "url(/web/image/7)". */
  repairCoverImageUrl(text: string | false | undefined): string | false {
    return text ? this.settings.getServer() + text.replace(/url\(|\)/gi, '') : false;
  }
}
