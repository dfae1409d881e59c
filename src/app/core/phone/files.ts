import { inject, Injectable } from '@angular/core';
import { Phone } from './phone';

/** Shows downloaded files in the phone's own viewers; a browser downloads them. */
@Injectable({ providedIn: 'root' })
export class DeviceFiles {
  private readonly phone = inject(Phone);

  /** Replaces a file of the same name. Rejects when it can't be written, or no app shows its type. */
  saveAndOpen(file: Blob, name: string): Promise<void> {
    return this.phone.handOver(
      { kind: 'file', name, type: file.type, size: file.size },
      async () => (await import('./native-files')).saveAndOpenNative(file, name),
      () => download(file, name),
    );
  }
}

function download(file: Blob, name: string): void {
  const href = URL.createObjectURL(file);
  Object.assign(document.createElement('a'), { href, download: name }).click();
  // The browser reads the address after the click has returned.
  setTimeout(() => URL.revokeObjectURL(href), 60_000);
}
