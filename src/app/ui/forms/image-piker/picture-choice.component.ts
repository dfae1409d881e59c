import { Component, computed, DestroyRef, inject, input, model, output } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { PictureService } from '@core/links/picture.service';
import { ImageUnsafePipe } from '@ui/basics/filters/image-unsafe.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** The picture that the user has chosen, where a form's value is one: it is a data URL, which the server's never is. */
export const chosenPicture = (value: unknown) =>
  typeof value === 'string' && value.startsWith('data:') ? value : null;

/** One picture of a form, with the ways to replace it. */
@Component({
  selector: 'app-picture-choice',
  imports: [IconComponent, ImageUnsafePipe, TranslatePipe],
  templateUrl: './picture-choice.component.html',
  styleUrl: './picture-choice.component.css',
})
export class PictureChoiceComponent {
  private readonly pictures = inject(PictureService);
  private readonly life = inject(DestroyRef);

  /** A translation key. */
  readonly label = input.required<TextKey>();
  /** What the server has, in Base64. */
  readonly current = input<string | false>();
  /** Shown while there is no picture. */
  readonly stock = input.required<string>();
  readonly round = input(false);
  readonly showText = input(false);
  /** Bound by a form that keeps the choice itself. */
  readonly newPicture = model<string | null>(null);
  /** The new picture as a data URL, or null when the choice was taken back. */
  readonly chosen = output<string | null>();

  private readonly current64 = computed(() => this.current() && `data:image/png;base64,${this.current()}`);
  protected readonly shown = computed(() => this.newPicture() || this.current64() || this.stock());

  protected take(): Promise<void> {
    return this.choose(this.pictures.takeCameraPicture());
  }

  protected pick(): Promise<void> {
    return this.choose(this.pictures.pickGalleryPicture());
  }

  protected change(picture: string | null): void {
    this.newPicture.set(picture);
    this.chosen.emit(picture);
  }

  /** A cancelled choice changes nothing; nor does a photo that arrives after the form was left. */
  private async choose(choosing: Promise<string>): Promise<void> {
    const picture = await choosing.catch(() => null);
    if (picture && !this.life.destroyed) this.change(picture);
  }
}
