import { inject, Injectable } from '@angular/core';
import { TranslateService } from '../i18n/translate';
import { isAccessRefused, readFailureKey, serverReason } from '../server/failure-words';

/** Options of the loading overlay. */
export interface LoadingConfig {
  /** Already translated; "COMUN_LOADING" when missing. */
  message?: string;
  animated?: boolean;
  /** A tap outside closes the overlay; true when missing. */
  backdropDismiss?: boolean;
  /** Milliseconds after which it closes by itself. */
  duration?: number;
}

/** An overlay from the moment it is asked for; the kit makes its element a little later. */
interface Overlay {
  loader?: HTMLIonLoadingElement;
  isEnding: boolean;
}

const HIDE_DELAY_MS = 500;

const closeKeyboard = () =>
  document.querySelector<HTMLElement>(':is(input, textarea, [contenteditable]):focus')?.blur();

/** Shows that the app is busy, and tells what failed. */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly translate = inject(TranslateService);

  private readonly overlays = new Set<Overlay>();

  /** Presents an overlay; while one is up it only closes that one. Takes a translation key or options. */
  show(config?: string | LoadingConfig): void {
    if ([...this.overlays].some(({ loader }) => loader)) this.hide();
    else void this.present(typeof config === 'string' ? { message: this.text(config) } : config);
  }

  /** Closes what was asked for until now, half a second later. An overlay asked for meanwhile stays. */
  hide(): void {
    for (const overlay of this.overlays) {
      if (overlay.isEnding) continue;
      // Until then it lets taps and the back key through, and doesn't appear any more if it hasn't yet.
      overlay.isEnding = true;
      overlay.loader?.classList.add('ending');
      if (overlay.loader) overlay.loader.backdropDismiss = false;
      setTimeout(() => void this.dismiss(overlay), HIDE_DELAY_MS);
    }
  }

  /** Tells a failed call's reason in the server's own words where it gave any, else that the line failed. */
  showError(error?: unknown): void {
    this.hide();
    const header = this.text('COMUN_DIALOG_ERROR_TITLE');
    void this.alert({ header, message: this.errorText(error), cssClass: 'alert-error' });
  }

  showText(text: string): void {
    this.hide();
    void this.alert({ message: text });
  }

  private async present(config: LoadingConfig = {}): Promise<void> {
    const overlay: Overlay = { isEnding: false };
    this.overlays.add(overlay);
    closeKeyboard();
    const kit = await import('@ionic/angular/loading-controller').catch(() => undefined);
    if (!kit) return void this.overlays.delete(overlay);
    const loader = await new kit.LoadingController().create({
      message: config.message || this.text('COMUN_LOADING'),
      animated: true,
      backdropDismiss: config.backdropDismiss ?? true,
      duration: config.duration,
      // The kit would take the focus when the overlay has come and when it goes, while the user may type already.
      keyboardClose: false,
      cssClass: 'ion-disable-focus-trap',
    });
    if (overlay.isEnding) return loader.remove();
    overlay.loader = loader;
    await loader.present();
  }

  private async dismiss(overlay: Overlay): Promise<void> {
    await overlay.loader?.dismiss().catch((error) => console.error(error));
    this.overlays.delete(overlay);
  }

  private async alert(dialog: { header?: string; message: string; cssClass?: string }): Promise<void> {
    const kit = await import('@ionic/angular/alert-controller').catch(() => undefined);
    // The dialog's own code comes over the line whose failure it may have to tell.
    if (!kit) return window.alert(dialog.message);
    const alert = await new kit.AlertController().create({ ...dialog, buttons: ['OK'] });
    await alert.present();
  }

  private errorText(error: unknown): string {
    if (typeof error === 'string' && error) return error;
    return (!isAccessRefused(error) && serverReason(error)) || this.text(readFailureKey(error));
  }

  private text(key: string): string {
    return this.translate.instant(key);
  }
}
