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

  /** An empty text where the stored one is damaged or another build's, and as long as `load` hasn't gone through. */
  decryptStringAES(encrypted: string): string {
    try {
      return this.aes?.decrypt(encrypted, CONFIG_SECRETKEY) ?? '';
    } catch {
      return '';
    }
  }
}
