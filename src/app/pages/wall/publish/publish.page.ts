import { afterNextRender, Component, ElementRef, inject, Injector, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { Users } from '@core/database/users';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { PictureService } from '@core/links/picture.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Camera } from '@core/phone/camera';
import { OdooProvider } from '@core/server/odoo.provider';
import { isSaved } from '@core/server/results';
import { WallDataService } from '@data/social/wall-data.service';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/header/page-header.component';
import { IconComponent } from '@ui/icon/icon.component';
import { PostPicturesComponent } from '@ui/wall/post-pictures.component';
import { userPicture } from '@ui/wall/user-picture';
import { PostDrafts } from './post-draft';

const QUALITY = 100;

/** Writes a post: a text and photos. Only a publish or the way back empties them. */
@Component({
  selector: 'app-wall-publish',
  imports: [IconComponent, IonContent, IonFooter, PageHeaderComponent, PostPicturesComponent, TranslatePipe],
  templateUrl: './publish.page.html',
  styleUrl: './publish.page.css',
})
export class WallPublishPage {
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);
  private readonly odoo = inject(OdooProvider);
  private readonly wall = inject(WallDataService);
  private readonly camera = inject(Camera);
  private readonly pictures = inject(PictureService);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);

  protected readonly user = (this.router.currentNavigation()?.extras.state?.['user'] as Users) ?? new Users(0, '');
  protected readonly picture = userPicture(this.user);
  protected readonly draft = inject(PostDrafts).open();
  private readonly textBox = viewChild.required<ElementRef<HTMLTextAreaElement>>('text');
  private readonly photos = viewChild(PostPicturesComponent, { read: ElementRef<HTMLElement> });
  private isShown = false;

  ionViewWillEnter(): void {
    this.isShown = true;
  }

  ionViewDidEnter(): void {
    if (this.draft.text() === null) this.textBox().nativeElement.focus();
  }

  /** A post that is on its way stays until it has arrived: after a failure its writer finds it here. */
  ionViewWillLeave(): void {
    this.isShown = false;
    const way = this.router.lastSuccessfulNavigation()?.extras.info as { direction?: string } | undefined;
    if (way?.direction === 'back' && !this.draft.sending()) this.draft.clear();
  }

  protected onClick_takePinture(): Promise<void> {
    return this.add(this.camera.take({ quality: QUALITY, editing: true }));
  }

  protected onClick_pickPinture(): Promise<void> {
    return this.add(this.camera.pick({ quality: QUALITY, editing: false }));
  }

  protected async onclick_publish(): Promise<void> {
    const { text, images, sending } = this.draft;
    if (sending()) return;
    const { session } = this.odoo;
    // Who signs in meanwhile hears nothing of it, and sends nothing.
    const tell = (failure: unknown) => {
      if (!session.aborted) this.loading.showError(failure);
    };
    sending.set(true);
    this.loading.show();
    try {
      const ids = await this.uploadImage(images(), tell);
      if (!ids) return;
      const attachments = ids.length ? await this.wall.getImagendata(ids) : [];
      if (session.aborted) return;
      await this.wall.publish(ids.length ? (text() ?? '') : text(), attachments);
      this.loading.hide();
      this.draft.clear();
      if (this.isShown) this.navigator.onClick_BeforePage();
    } catch (failure) {
      tell(failure);
    } finally {
      sending.set(false);
    }
  }

  /** A cancelled choice adds nothing. */
  private async add(choosing: Promise<string>): Promise<void> {
    const photo = await choosing.catch(() => null);
    if (!photo) return;
    this.draft.images.update((photos) => [...photos, photo]);
    afterNextRender(() => this.showLastPhoto(), { injector: this.injector });
  }

  /** It may stand below a long text, and after others. */
  private showLastPhoto(): void {
    const photos = this.photos()?.nativeElement.querySelectorAll('img');
    photos?.item(photos.length - 1).scrollIntoView({ block: 'nearest', inline: 'start' });
  }

  /** The new attachments, first the one that arrived first; none when one failed: each failure is told. */
  private async uploadImage(photos: readonly string[], tell: (failure: string) => void): Promise<number[] | undefined> {
    const ids: number[] = [];
    const upload = async (photo: string, position: number) => {
      const id = await this.wall.sentImage(this.pictures.subStringBase64(photo), `mobileapp${position}`);
      if (!isSaved(id)) throw new Error('The server kept no picture.');
      ids.push(id);
    };
    const failed = () => tell(this.translate.instant('WALL_PUBLISH_UPLOAD_IMAGE_ERR_MSG'));
    await Promise.all(photos.map((photo, position) => upload(photo, position).catch(failed)));
    return ids.length === photos.length ? ids : undefined;
  }
}
