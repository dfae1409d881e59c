import { Injectable } from '@angular/core';
import { CONFIG_SECRETKEY } from '../../../config';

/** Encrypts texts with the build's passphrase. The cipher is loaded when there is something to encrypt or decrypt. */
@Injectable({ providedIn: 'root' })
export class CryptoService {
  private aes?: typeof import('./aes');

  async load(): Promise<void> {
    this.aes ??= await import('./aes');
  }

  async encryptStringAES(text: string): Promise<string> {
    await this.load();
    return this.aes!.encrypt(text, CONFIG_SECRETKEY);
  }

  /** Needs `load` before it. An empty text where the stored one is damaged or another build's. */
  decryptStringAES(encrypted: string): string {
    if (!this.aes) throw new Error('The cipher is not loaded yet.');
    try {
      return this.aes.decrypt(encrypted, CONFIG_SECRETKEY);
    } catch {
      return '';
    }
  }
}
