import { FileViewer } from '@capacitor/file-viewer';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { dataUrlOf } from './data-url';
import { deviceFileName } from './device-file-name';
import type { PlatformName } from './phone';

/** Writes a file into the app's own folder and shows it in the phone's viewer for its type. */
export async function saveAndOpenNative(file: Blob, name: string, platform: PlatformName): Promise<void> {
  const data = await dataUrlOf(file);
  const { uri } = await Filesystem.writeFile({
    path: deviceFileName(name, file.type),
    data: data.slice(data.indexOf(',') + 1),
    directory: platform === 'ios' ? Directory.Documents : Directory.External,
  });
  await FileViewer.openDocumentFromLocalPath({ path: uri });
}
