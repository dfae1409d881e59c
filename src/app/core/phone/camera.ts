import { inject, Injectable } from '@angular/core';
import { dataUrlOf } from './data-url';
import { fitPicture } from './fit-picture';
import { Phone } from './phone';

export interface PictureOptions {
  /** 0 to 100, for JPEG pictures. Without a `side`, a browser hands the file over as it is. */
  quality: number;
  /** The longest side that the picture may have, in pixels. */
  side?: number;
  /** Lets the user crop the picture first; a browser can't. */
  editing: boolean;
}

/** Takes photos and picks them from the gallery, as data URLs. A cancelled choice rejects. */
@Injectable({ providedIn: 'root' })
export class Camera {
  private readonly phone = inject(Phone);

  take(options: PictureOptions): Promise<string> {
    return this.picture('camera', options);
  }

  pick(options: PictureOptions): Promise<string> {
    return this.picture('gallery', options);
  }

  private async picture(source: 'camera' | 'gallery', options: PictureOptions): Promise<string> {
    const picture = await this.phone.ask(
      { kind: 'picture', source, ...options },
      async () => (await import('./native-camera')).nativePicture(source, options),
      () => choosePicture(source),
    );
    return options.side ? fitPicture(picture, options.side, options.quality) : picture;
  }
}

/** Opens the browser's file chooser, on a phone's browser with the camera. */
function choosePicture(source: 'camera' | 'gallery'): Promise<string> {
  return new Promise((resolve, reject) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*' });
    if (source === 'camera') input.capture = 'environment';
    const cancelled = () => reject(new Error('No picture was chosen.'));
    input.addEventListener('cancel', cancelled);
    input.addEventListener('change', () => {
      const file = input.files?.[0];
      if (file) dataUrlOf(file).then(resolve, reject);
      else cancelled();
    });
    input.click();
  });
}
