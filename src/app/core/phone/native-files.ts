import { FileViewer } from '@capacitor/file-viewer';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { dataUrlOf } from './data-url';
import { deviceFileName } from './device-file-name';

/**
 * Shows a file in the phone's viewer for its type. It lies in the app's cache: no other app reads that, no backup takes
 * it along, and the phone clears it.
 */
export async function saveAndOpenNative(file: Blob, name: string): Promise<void> {
  const data = await dataUrlOf(file);
  const { uri } = await Filesystem.writeFile({
    path: deviceFileName(name, file.type),
    data: data.slice(data.indexOf(',') + 1),
    directory: Directory.Cache,
  });
  await FileViewer.openDocumentFromLocalPath({ path: uri });
}
