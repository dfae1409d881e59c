import { cbc } from '@noble/ciphers/aes.js';
import { md5 } from '@noble/hashes/legacy.js';

const MARK = new TextEncoder().encode('Salted__');
const SALT_LENGTH = 8;

/** Encrypts a text in the form that `openssl enc -aes-256-cbc -md md5 -a` reads. */
export function encrypt(text: string, passphrase: string): string {
  const salt = crypto.getRandomValues(new Uint8Array(SALT_LENGTH));
  const { key, iv } = deriveKey(passphrase, salt);
  return toBase64(join(MARK, salt, cbc(key, iv).encrypt(new TextEncoder().encode(text))));
}

/** Throws where the text is damaged or was written with another passphrase. */
export function decrypt(encrypted: string, passphrase: string): string {
  const bytes = fromBase64(encrypted);
  const start = MARK.length + SALT_LENGTH;
  const { key, iv } = deriveKey(passphrase, bytes.subarray(MARK.length, start));
  return new TextDecoder('utf-8', { fatal: true }).decode(cbc(key, iv).decrypt(bytes.subarray(start)));
}

/** OpenSSL's EVP_BytesToKey with MD5 and one round: 32 bytes of key, then 16 of IV. */
function deriveKey(passphrase: string, salt: Uint8Array): { key: Uint8Array; iv: Uint8Array } {
  const secret = new TextEncoder().encode(passphrase);
  let block = new Uint8Array();
  let derived = new Uint8Array();
  while (derived.length < 48) {
    block = md5(join(block, secret, salt));
    derived = join(derived, block);
  }
  return { key: derived.subarray(0, 32), iv: derived.subarray(32, 48) };
}

function join(...parts: Uint8Array[]): Uint8Array<ArrayBuffer> {
  const joined = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let at = 0;
  for (const part of parts) {
    joined.set(part, at);
    at += part.length;
  }
  return joined;
}

const toBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes));
const fromBase64 = (text: string) => Uint8Array.from(atob(text), (char) => char.charCodeAt(0));
