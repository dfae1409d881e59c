import { Component, input, output } from '@angular/core';
import { chosenPicture, PictureChoiceComponent } from './picture-choice.component';

/** Part of a form: replaces a record's picture and its background. It saves nothing itself. */
@Component({
  selector: 'quor-image-piker',
  imports: [PictureChoiceComponent],
  template: `
    @if (showImage()) {
      <app-picture-choice
        label="BASE_LABEL_IMAGE"
        stock="assets/imgs/user-avatar.svg"
        [round]="true"
        [current]="image()"
        [newPicture]="newImage()"
        [showText]="showIconText()"
        (chosen)="changeImagen.emit($event)"
      />
    }
    @if (showBackground()) {
      <app-picture-choice
        label="BASE_LABEL_BACKGROUND"
        stock="assets/imgs/placeholder.svg"
        [current]="background()"
        [newPicture]="newBackground()"
        [showText]="showIconText()"
        (chosen)="changeBackground.emit($event)"
      />
    }
  `,
  styles: ':host { display: grid; gap: var(--vq-space-3); }',
})
export class ImagePikerComponent {
  readonly showImage = input(true);
  readonly showBackground = input(true);
  /** Puts a word beside each button's icon. */
  readonly showIconText = input(false);
  /** The record's pictures as the server has them, in Base64. */
  readonly image = input<string | false>();
  readonly background = input<string | false>();
  /** What the form holds, which may have been chosen in an earlier one. */
  readonly newImage = input(null, { transform: chosenPicture });
  readonly newBackground = input(null, { transform: chosenPicture });
  /** The new picture as a data URL; null when the choice was taken back. */
  readonly changeImagen = output<string | null>();
  readonly changeBackground = output<string | null>();
}
