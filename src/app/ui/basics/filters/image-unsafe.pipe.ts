import { Pipe, type PipeTransform } from '@angular/core';

const PICTURE = /^(?:https?:|data:image\/|(?![a-z][a-z\d+.-]*:))/i;

/** The address, where it can be a picture's: a web or relative address, or a picture as data. Else nothing. */
export function imageUnsafe(address: unknown): string {
  if (typeof address !== 'string') return '';
  // Browsers read a scheme over blanks. A picture as data may be megabytes long: its start is enough.
  return PICTURE.test(address.slice(0, 200).replace(/\s/g, '')) ? address : '';
}

/** `imageUnsafe` in templates, for the sources of pictures. */
@Pipe({ name: 'imageUnsafe' })
export class ImageUnsafePipe implements PipeTransform {
  readonly transform = imageUnsafe;
}
