/*
 * Checks the stored password's format, its round trip and what becomes of damaged texts.
 */
import { describe, expect, it } from 'vitest';
import { CryptoService } from './crypto.service';

describe('the stored password', () => {
  const crypto = new CryptoService();

  it('is readable whichever tool wrote it in the common format', async () => {
    // Decrypting is synchronous and gives an empty text until the cipher is loaded.
    await crypto.load();
    const byOpenssl = 'U2FsdGVkX19RFDF+djZqfYqZ6J8bxK4oSVLTJxfoyZoQYQ6fq0x8gZzmEU8kmOqY';
    expect(crypto.decryptStringAES(byOpenssl)).toBe('contraseña secreta');
  });

  it('is written anew each time and reads back', async () => {
    const first = await crypto.encryptStringAES('ñandú 7');
    const second = await crypto.encryptStringAES('ñandú 7');
    // A random salt goes into each text.
    expect(first).not.toBe(second);
    expect([first, second].map((text) => crypto.decryptStringAES(text))).toEqual(['ñandú 7', 'ñandú 7']);
  });

  it('counts as missing when it is damaged or of another build', async () => {
    // 32 bytes make 44 characters; 36 leave 27 bytes, 11 of them ciphertext, which isn't a whole
    // block of 16.
    const cut = (await crypto.encryptStringAES('demo')).slice(0, -8);
    for (const damaged of ['no base64!', btoa('short'), cut]) expect(crypto.decryptStringAES(damaged)).toBe('');
  });
});
