import { inject, Injectable } from '@angular/core';
import { CONFIG_FIXED_SERVER, CONFIG_INICIAL_SERVER_URL } from '../../../config';
import { TranslateService } from '../i18n/translate';
import { setDateLocale } from '../tools/date-locale';
import { CryptoService } from './crypto.service';
import { deviceStore, parseJson } from './device-store';
import {
  STORAGE_KEY_DB,
  STORAGE_KEY_LANG,
  STORAGE_KEY_NOTIFICATIONS,
  STORAGE_KEY_NUMBER_AUTODECREMENT,
  STORAGE_KEY_PASS,
  STORAGE_KEY_SERVER,
  STORAGE_KEY_USER,
  STORAGE_KEYS_OF_LISTS,
} from './keys';

/** The app's small settings on the device; a user counts as signed in exactly while a password is stored here. */
@Injectable({ providedIn: 'root' })
export class LocalConfigProvider {
  private readonly crypto = inject(CryptoService);
  private readonly translate = inject(TranslateService);

  /** The encrypted password that was read last. */
  private readable = '';

  getServer(): string {
    return (!CONFIG_FIXED_SERVER && deviceStore.get(STORAGE_KEY_SERVER)) || CONFIG_INICIAL_SERVER_URL;
  }

  /** @public For a build whose server can be chosen. */
  setServer(address: string): void {
    deviceStore.set(STORAGE_KEY_SERVER, address);
  }

  getUser(): string {
    return deviceStore.get(STORAGE_KEY_USER);
  }

  /** Whoever else signs in finds no list as the former user has left it. */
  setUser(name: string): void {
    if (name !== this.getUser()) for (const key of STORAGE_KEYS_OF_LISTS) deviceStore.remove(key);
    deviceStore.set(STORAGE_KEY_USER, name);
  }

  /**
   * Loads what the stored password needs to be read; the app waits for it once, at start. Where the line breaks it off,
   * the app starts with the sign-in screen, and the password stays for the next start.
   */
  async ready(): Promise<void> {
    if (deviceStore.get(STORAGE_KEY_PASS)) await this.crypto.load().catch((error) => console.error(error));
  }

  getPass(): string {
    const encrypted = deviceStore.get(STORAGE_KEY_PASS);
    return encrypted && this.crypto.decryptStringAES(encrypted);
  }

  async setPass(password: string): Promise<void> {
    deviceStore.set(STORAGE_KEY_PASS, password && (await this.crypto.encryptStringAES(password)));
  }

  /** Asked at each step through the app: that a text could be read stays true. */
  isLogin(): boolean {
    const encrypted = deviceStore.get(STORAGE_KEY_PASS);
    if (encrypted !== this.readable) this.readable = this.getPass() && encrypted;
    return !!encrypted && encrypted === this.readable;
  }

  getLang(): string {
    return deviceStore.get(STORAGE_KEY_LANG) || 'es';
  }

  setLang(code: string): void {
    deviceStore.set(STORAGE_KEY_LANG, code);
    this.translate.use(code);
    setDateLocale(code);
  }

  getNotifications(): boolean {
    return (deviceStore.get(STORAGE_KEY_NOTIFICATIONS) || '1') === '1';
  }

  setNotifications(on: boolean): void {
    this.setFlag(STORAGE_KEY_NOTIFICATIONS, on);
  }

  getObject<T>(key: string): T | null {
    return parseJson<T>(deviceStore.get(key));
  }

  setObject(key: string, value: unknown): void {
    deviceStore.set(key, JSON.stringify(value));
  }

  removeObject(key: string): void {
    deviceStore.remove(key);
  }

  getFlag(key: string): boolean {
    return !['', '0'].includes(deviceStore.get(key));
  }

  setFlag(key: string, on: boolean): void {
    deviceStore.set(key, on ? '1' : '0');
  }

  /** @public For a flag that goes back to its default. */
  removeFlag(key: string): void {
    deviceStore.remove(key);
  }

  /** @public For a server with several databases. */
  getDB(): string {
    return deviceStore.get(STORAGE_KEY_DB);
  }

  /** @public The same. */
  setDB(name: string): void {
    deviceStore.set(STORAGE_KEY_DB, name);
  }

  /** @public A fresh negative id for a record that the server doesn't know yet: -2, -3 and so on. */
  getNumberAutoIncrementOffline(): number {
    const next = Number(deviceStore.get(STORAGE_KEY_NUMBER_AUTODECREMENT) || '-1') - 1;
    deviceStore.set(STORAGE_KEY_NUMBER_AUTODECREMENT, String(next));
    return next;
  }
}
