import { Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { Users } from '@core/database/users';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { PictureService } from '@core/links/picture.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Camera } from '@core/phone/camera';
import { isSaved } from '@core/server/results';
import { WallDataService } from '@data/social/wall-data.service';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/header/page-header.component';
import { IconComponent } from '@ui/icon/icon.component';
import { PostPicturesComponent } from '@ui/wall/post-pictures.component';
import { userPicture } from '@ui/wall/user-picture';
import { PostDrafts } from './post-draft';

const QUALITY = 100;

/** Writes a post: a text and photos. Only a publish or the way back empties them. */
@Component({
  selector: 'app-wall-publish',
  imports: [FormsModule, IconComponent, IonContent, PageHeaderComponent, PostPicturesComponent, TranslatePipe],
  templateUrl: './publish.page.html',
  styleUrls: ['../../../../theme/erp/page-edit.css', './publish.page.css'],
})
export class WallPublishPage {
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);
  private readonly wall = inject(WallDataService);
  private readonly camera = inject(Camera);
  private readonly pictures = inject(PictureService);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly drafts = inject(PostDrafts);

  protected readonly user = (this.router.currentNavigation()?.extras.state?.['user'] as Users) ?? new Users(0, '');
  protected readonly picture = userPicture(this.user);
  protected readonly draft = this.drafts.current;
  private isShown = false;

  constructor() {
    this.drafts.open();
  }

  ionViewWillEnter(): void {
    this.isShown = true;
  }

  /** A post that is on its way stays until it has arrived: after a failure its writer finds it here. */
  ionViewWillLeave(): void {
    this.isShown = false;
    const way = this.router.lastSuccessfulNavigation()?.extras.info as { direction?: string } | undefined;
    if (way?.direction === 'back' && !this.draft().sending()) this.drafts.forget(this.draft());
  }

  protected onClick_takePinture(): Promise<void> {
    return this.add(this.camera.take({ quality: QUALITY, editing: true }));
  }

  protected onClick_pickPinture(): Promise<void> {
    return this.add(this.camera.pick({ quality: QUALITY, editing: false }));
  }

  protected async onclick_publish(): Promise<void> {
    const draft = this.draft();
    if (draft.sending()) return;
    draft.sending.set(true);
    this.loading.show();
    try {
      const ids = await this.uploadImage(draft.images());
      if (!ids) return;
      const attachments = ids.length ? await this.wall.getImagendata(ids) : [];
      await this.wall.publish(ids.length ? (draft.text() ?? '') : draft.text(), attachments);
      this.loading.hide();
      this.drafts.forget(draft);
      if (this.isShown) this.navigator.onClick_BeforePage();
    } catch (failure) {
      this.loading.showError(failure);
    } finally {
      draft.sending.set(false);
    }
  }

  /** A cancelled choice adds nothing. */
  private async add(choosing: Promise<string>): Promise<void> {
    const { images } = this.draft();
    const photo = await choosing.catch(() => null);
    if (photo) images.update((photos) => [...photos, photo]);
  }

  /** The new attachments, first the one that arrived first; none when one failed, which the user has been told. */
  private async uploadImage(photos: readonly string[]): Promise<number[] | undefined> {
    const ids: number[] = [];
    const upload = async (photo: string, position: number) => {
      const id = await this.wall.sentImage(this.pictures.subStringBase64(photo), `mobileapp${position}`);
      if (!isSaved(id)) throw new Error('The server kept no picture.');
      ids.push(id);
    };
    const told = () => this.loading.showError(this.translate.instant('WALL_PUBLISH_UPLOAD_IMAGE_ERR_MSG'));
    await Promise.all(photos.map((photo, position) => upload(photo, position).catch(told)));
    return ids.length === photos.length ? ids : undefined;
  }
}
