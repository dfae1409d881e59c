import { inject, Injectable, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslateService } from '@core/i18n/translate';
import { PictureService } from '@core/links/picture.service';
import type { KeptForm } from '@core/navigation/kept-forms';
import { Delivery } from '@core/server/delivery';
import { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import { WallDataService } from '@data/wall/wall-data.service';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';

/** A post that is being written. */
export class PostDraft implements KeptForm {
  /** Null until something is typed. */
  readonly text = signal<string | null>(null);
  /** The chosen photos as data URLs. */
  readonly images = signal<readonly string[]>([]);
  /** On its way to the server: nothing may change in it. */
  readonly sending = signal(false);
  readonly delivery = new Delivery();

  isChanged(): boolean {
    return this.text() !== null || this.images().length > 0;
  }

  isOwed(): boolean {
    return this.sending();
  }

  clear(): void {
    this.text.set(null);
    this.images.set([]);
  }
}

type Tell = (failure: unknown) => void;

/** Puts a post on the wall. */
@Injectable({ providedIn: 'root' })
export class PostPublisher {
  private readonly odoo = inject(OdooProvider);
  private readonly wall = inject(WallDataService);
  private readonly pictures = inject(PictureService);
  private readonly loading = inject(LoadingService);
  private readonly confirm = inject(ConfirmService);
  private readonly translate = inject(TranslateService);

  /**
   * Empties the draft once the post stands on the wall, and gives true while its writer is still signed in.
   * One that is on its way isn't sent again.
   */
  async publish(draft: PostDraft): Promise<boolean> {
    const { sending, delivery } = draft;
    if (sending()) return false;
    const { session } = this.odoo;
    // Who signs in meanwhile hears nothing of it, and sends nothing.
    const tell: Tell = (failure) => {
      if (!session.aborted) this.loading.showError(failure);
    };
    sending.set(true);
    try {
      if (!(await this.confirm.maySend(delivery))) return false;
      const isSent = await this.loading.during(this.send(draft, session, tell));
      if (isSent) draft.clear();
      return isSent && !session.aborted;
    } catch (failure) {
      tell(failure);
      return false;
    } finally {
      sending.set(false);
    }
  }

  private async send({ text, images, delivery }: PostDraft, session: AbortSignal, tell: Tell): Promise<boolean> {
    const ids = await this.uploadImage(images(), tell);
    if (!ids) return false;
    const attachments = ids.length ? await this.wall.getImagendata(ids) : [];
    if (session.aborted) return false;
    await delivery.of(this.wall.publish(ids.length ? (text() ?? '') : text(), attachments));
    return true;
  }

  /** The new attachments, in the photos' order; none when one failed: each failure is told. */
  private async uploadImage(photos: readonly string[], tell: Tell): Promise<number[] | undefined> {
    const upload = (photo: string, position: number) =>
      saved(this.wall.sentImage(this.pictures.subStringBase64(photo), `mobileapp${position}`));
    const failed = () => tell(this.translate.instant('WALL_PUBLISH_UPLOAD_IMAGE_ERR_MSG'));
    const ids = await Promise.all(photos.map((photo, position) => upload(photo, position).catch(failed)));
    return ids.every((id) => typeof id === 'number') ? ids : undefined;
  }
}
