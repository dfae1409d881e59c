/*
 * Collects a text and photos in the form of the record editor it extends, and gives them to
 * PostPublisher when the editor saves. The author's record arrives through the navigation state,
 * and photos come from the camera or the gallery through one common path, add. That path changes
 * the form first and scrolls to the new photo after it has been rendered.
 */
import { afterNextRender, Component, ElementRef, inject, Injector, viewChild } from '@angular/core';
import { Users } from '@core/database/users';
import { TranslatePipe } from '@core/i18n/translate';
import { Camera } from '@core/phone/camera';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { userPicture } from '@ui/basics/picture/user-picture';
import { LeftUnsavedComponent } from '@ui/forms/form/left-unsaved.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { PostPicturesComponent } from '@ui/social/wall/post-pictures.component';
import { type PostDraft, PostPublisher } from './post-publisher.service';

const QUALITY = 100;

/** Writes a post: a text and photos. */
@Component({
  selector: 'app-wall-publish',
  imports: [
    IconComponent,
    IonContent,
    IonFooter,
    LeftUnsavedComponent,
    PageHeaderComponent,
    PostPicturesComponent,
    TranslatePipe,
  ],
  templateUrl: './publish.page.html',
  styleUrl: './publish.page.css',
})
export class WallPublishPage extends RecordEditPage<PostDraft> {
  private readonly camera = inject(Camera);
  private readonly publisher = inject(PostPublisher);
  private readonly injector = inject(Injector);

  /**
   * The router holds the current navigation only while it is under way, so the state has to be
   * read here, as the page is created. Opened without that state, the page falls back to an empty
   * user with id 0.
   */
  protected readonly user = (this.router.currentNavigation()?.extras.state?.['user'] as Users) ?? new Users(0, '');
  protected readonly picture = userPicture(this.user);

  protected override readonly table: EditTable<PostDraft> = {
    model: '',
    // The text is left out on purpose of the defaults: ionViewDidEnter takes undefined to mean
    // that nothing has been typed.
    defaults: () => ({ images: [] }),
    form: { text: { kind: 'own' }, images: { kind: 'own' } },
    save: () => this.publisher.publish(this.form.values() as PostDraft),
    savingText: 'COMUN_LOADING',
  };

  private readonly textBox = viewChild.required<ElementRef<HTMLTextAreaElement>>('text');
  private readonly photos = viewChild(PostPicturesComponent, { read: ElementRef<HTMLElement> });

  ionViewDidEnter(): void {
    // An emptied text is '' and not undefined, so coming back to it doesn't pull the focus into
    // the box.
    if (this.form.values()?.text === undefined) this.textBox().nativeElement.focus();
  }

  protected onClick_takePinture(): Promise<void> {
    return this.add(this.camera.take({ quality: QUALITY, editing: true }));
  }

  protected onClick_pickPinture(): Promise<void> {
    return this.add(this.camera.pick({ quality: QUALITY, editing: false }));
  }

  /** A cancelled choice adds nothing. */
  private async add(choosing: Promise<string>): Promise<void> {
    // Any rejection counts as no photo, whether the user cancelled or the camera failed.
    const photo = await choosing.catch(() => null);
    if (!photo) return;
    // The new photo goes last in a new array; the publisher numbers and attaches the photos in
    // this order.
    this.form.change('images', [...(this.form.values()?.images ?? []), photo]);
    // The image element doesn't exist until the next render. The injector is passed because this
    // runs after an await, outside the injection context that afterNextRender would otherwise
    // need.
    afterNextRender(() => this.showLastPhoto(), { injector: this.injector });
  }

  /** It may stand below a long text, and after others. */
  private showLastPhoto(): void {
    const photos = this.photos()?.nativeElement.querySelectorAll('img');
    photos?.item(photos.length - 1).scrollIntoView({ block: 'nearest', inline: 'start' });
  }
}
