import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@core/i18n/translate';

/** Asks before something happens that can't simply be undone. */
@Injectable({ providedIn: 'root' })
export class ConfirmService {
  private readonly translate = inject(TranslateService);

  private isAsking = false;

  /** Whether the user agreed; the question is already translated. A second tap on the way asks no second time. */
  async ask(question: string, agree = 'COMUN_BTN_OK'): Promise<boolean> {
    if (this.isAsking) return false;
    this.isAsking = true;
    return this.answerTo(question, agree).finally(() => (this.isAsking = false));
  }

  private async answerTo(question: string, agree: string): Promise<boolean> {
    const { AlertController } = await import('@ionic/angular/alert-controller');
    const alert = await new AlertController().create({
      header: this.translate.instant('COMUN_BTN_CONFIRM'),
      message: question,
      buttons: [
        { text: this.translate.instant('COMUN_BTN_CANCEL'), role: 'cancel' },
        { text: this.translate.instant(agree), role: 'ok' },
      ],
    });
    await alert.present();
    return (await alert.onDidDismiss()).role === 'ok';
  }
}
