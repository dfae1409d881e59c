import { inject, Injectable } from '@angular/core';
import type { TextKey } from '../i18n/text-key';
import { TranslateService } from '../i18n/translate';
import { failureText } from '../server/failure-words';
import { hasOutlived, isWrongLogin } from '../server/failures';
import { Spoken } from './spoken';

/** An overlay from the moment it is asked for; the kit makes its element a little later. */
interface Overlay {
  loader?: HTMLIonLoadingElement;
  /** Closes it half a second after its end. */
  end?: ReturnType<typeof setTimeout>;
  /** How much runs under it. */
  running: number;
}

const HIDE_DELAY_MS = 500;
const MENTION_MS = 4000;

const closeKeyboard = () =>
  document.querySelector<HTMLElement>(':is(input, textarea, [contenteditable]):focus')?.blur();

/** Shows that the app is busy, and tells how that ended. */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly translate = inject(TranslateService);
  private readonly spoken = inject(Spoken);

  /** Covers all that has begun since it came. */
  private cover?: Overlay;
  /** What the open dialogs say. A step and the read after it may fail for the same reason. */
  private readonly said = new Set<string>();

  /**
   * Covers the screen until this has ended, as it does: with its value or its rejection. One overlay serves all that
   * run at the same time, or one after the other. A tap closes it, not what runs; what begins after that has another.
   * Takes a translation key.
   */
  async during<T>(work: Promise<T>, key: TextKey = 'COMUN_LOADING'): Promise<T> {
    const cover = this.coverWith(this.text(key));
    cover.running++;
    try {
      return await work;
    } finally {
      if (!--cover.running) this.end(cover);
    }
  }

  /**
   * Tells a failed call's reason: in the server's own words where it gave any, else that the line failed.
   * A call that fails once the stay is over belongs to a screen that has made way for the sign-in.
   */
  showError(error?: unknown): void {
    if (isWrongLogin(error) || hasOutlived(error)) return;
    const header = this.text('COMUN_DIALOG_ERROR_TITLE');
    void this.alert({ header, message: this.errorText(error), cssClass: 'alert-error' });
  }

  showText(text: string, header?: string): void {
    void this.alert({ header, message: text });
  }

  /** Says something at the foot of whatever screen follows. It goes by itself; the promise ends with it. */
  async mention(key: TextKey, duration = MENTION_MS): Promise<void> {
    const { ToastController } = await import('@ionic/angular/toast-controller');
    const toast = await new ToastController().create({ message: this.text(key), duration });
    await toast.present();
    await toast.onDidDismiss();
  }

  private coverWith(message: string): Overlay {
    const { cover } = this;
    if (!cover) {
      this.cover = { running: 0 };
      void this.present(this.cover, message);
      return this.cover;
    }
    if (cover.end) closeKeyboard();
    clearTimeout(cover.end);
    cover.end = undefined;
    cover.loader?.classList.remove('ending');
    if (cover.loader) Object.assign(cover.loader, { message, backdropDismiss: true });
    return cover;
  }

  private async present(overlay: Overlay, message: string): Promise<void> {
    closeKeyboard();
    const kit = await import('@ionic/angular/loading-controller').catch(() => undefined);
    if (!kit) return this.forget(overlay);
    // What it covers stays in reach of screen readers: the kit would hide the page around their place in it.
    const aside = { focusTrap: false };
    const loader = await new kit.LoadingController().create({
      ...aside,
      message,
      animated: true,
      backdropDismiss: true,
      // The kit would take the focus when the overlay has come and when it goes, while the user may type already.
      keyboardClose: false,
      cssClass: 'ion-disable-focus-trap',
    });
    if (overlay.end) {
      loader.remove();
      return this.forget(overlay);
    }
    overlay.loader = loader;
    // Once it was tapped away, the next load needs another.
    void loader.onWillDismiss().then(() => this.forget(overlay));
    await loader.present();
    // It leaves the focus where it is, so nobody hears it otherwise.
    if (!overlay.end) this.spoken.say(String(loader.message));
  }

  private end(overlay: Overlay): void {
    // Until then it lets taps and the back key through, and doesn't appear any more if it hasn't yet.
    overlay.end = setTimeout(() => void this.dismiss(overlay), HIDE_DELAY_MS);
    overlay.loader?.classList.add('ending');
    if (overlay.loader) overlay.loader.backdropDismiss = false;
  }

  private async dismiss(overlay: Overlay): Promise<void> {
    this.forget(overlay);
    await overlay.loader?.dismiss().catch((error) => console.error(error));
  }

  private forget(overlay: Overlay): void {
    if (this.cover === overlay) this.cover = undefined;
  }

  private async alert(dialog: { header?: string; message: string; cssClass?: string }): Promise<void> {
    const { message } = dialog;
    if (this.said.has(message)) return;
    this.said.add(message);
    try {
      const { AlertController } = await import('@ionic/angular/alert-controller');
      const alert = await new AlertController().create({ ...dialog, buttons: ['OK'] });
      await alert.present();
      await alert.onWillDismiss();
    } catch {
      // The dialog's own code comes over the line whose failure it may have to tell.
      window.alert(message);
    } finally {
      this.said.delete(message);
    }
  }

  private errorText(error: unknown): string {
    if (typeof error === 'string' && error) return error;
    return failureText(error, (key) => this.text(key));
  }

  private text(key: TextKey): string {
    return this.translate.instant(key);
  }
}
