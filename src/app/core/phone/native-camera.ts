/*
 * Gets one picture through the camera plugin, reads the file it names and returns the content as a
 * data URL.
 */
import { Camera } from '@capacitor/camera';
import { Filesystem } from '@capacitor/filesystem';
import type { PictureOptions } from './camera';

/** Takes or picks one picture with the phone's camera plugin; rejects when the user cancels. */
export async function nativePicture(source: 'camera' | 'gallery', options: PictureOptions): Promise<string> {
  // The metadata carries the format; without it a PNG would be labelled JPEG below.
  const wanted = {
    quality: options.quality,
    editable: options.editing ? ('in-app' as const) : ('no' as const),
    includeMetadata: true,
  };
  const picture =
    source === 'camera' ? await Camera.takePhoto(wanted) : (await Camera.chooseFromGallery(wanted)).results[0];
  if (!picture?.uri) throw new Error('No picture was chosen.');
  // Without an encoding, the plugin reads the file as Base64.
  const { data } = await Filesystem.readFile({ path: picture.uri });
  // The media type is "image/jpeg", so "jpg" is renamed.
  const format = picture.metadata?.format || 'jpeg';
  return `data:image/${format === 'jpg' ? 'jpeg' : format};base64,${data}`;
}
