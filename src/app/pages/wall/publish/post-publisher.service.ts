import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@core/i18n/translate';
import { PictureService } from '@core/links/picture.service';
import { goOnAfter } from '@core/server/failures';
import { saved } from '@core/server/results';
import { WallDataService } from '@data/wall/wall-data.service';

/** A post that is being written. */
export interface PostDraft {
  /** Missing until something is typed. */
  text?: string;
  /** The chosen photos as data URLs. */
  images: readonly string[];
}

/** Puts a post on the wall. */
@Injectable({ providedIn: 'root' })
export class PostPublisher {
  private readonly wall = inject(WallDataService);
  private readonly pictures = inject(PictureService);
  private readonly translate = inject(TranslateService);

  async publish({ text, images }: PostDraft): Promise<true> {
    const attachments = await this.attach(images).catch(goOnAfter);
    if (!attachments) throw this.translate.instant('WALL_PUBLISH_UPLOAD_IMAGE_ERR_MSG');
    await this.wall.publish(text ?? (images.length ? '' : null), attachments);
    return true;
  }

  /** The new attachments, in the photos' order. */
  private async attach(photos: readonly string[]) {
    const upload = (photo: string, position: number) =>
      saved(this.wall.sentImage(this.pictures.subStringBase64(photo), `mobileapp${position}`));
    const ids = await Promise.all(photos.map(upload));
    return ids.length ? this.wall.getImagendata(ids) : [];
  }
}
