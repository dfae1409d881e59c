import { inject, Injectable } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslateService } from '@core/i18n/translate';

/** Asks before something happens that can't simply be undone. */
@Injectable({ providedIn: 'root' })
export class ConfirmService {
  private readonly translate = inject(TranslateService);

  private isAsking = false;

  /** Whether the user agreed; the question is already translated. A second tap on the way asks no second time. */
  async ask(
    question: string,
    agree: TextKey = 'COMUN_BTN_OK',
    heading: TextKey = 'COMUN_BTN_CONFIRM',
    decline: TextKey = 'COMUN_BTN_CANCEL',
  ): Promise<boolean> {
    if (this.isAsking) return false;
    this.isAsking = true;
    return this.answerTo(question, agree, heading, decline).finally(() => (this.isAsking = false));
  }

  /** Says that something is done, by its translation key. Ends when the alert is closed, in whatever way. */
  tell(done: TextKey): Promise<void> {
    return this.notice(this.translate.instant(done));
  }

  /** The same with texts that are already translated. */
  async notice(header: string, subHeader?: string): Promise<void> {
    const { AlertController } = await import('@ionic/angular/alert-controller');
    const alert = await new AlertController().create({ header, subHeader, buttons: ['OK'] });
    await alert.present();
    await alert.onDidDismiss();
  }

  private async answerTo(question: string, agree: TextKey, heading: TextKey, decline: TextKey): Promise<boolean> {
    const { AlertController } = await import('@ionic/angular/alert-controller');
    const role = agree === 'COMUN_BTN_REMOVE' ? 'destructive' : 'ok';
    const alert = await new AlertController().create({
      header: this.translate.instant(heading),
      message: question,
      cssClass: 'question',
      buttons: [
        { text: this.translate.instant(decline), role: 'cancel' },
        { text: this.translate.instant(agree), role },
      ],
    });
    await alert.present();
    return (await alert.onDidDismiss()).role === role;
  }
}
