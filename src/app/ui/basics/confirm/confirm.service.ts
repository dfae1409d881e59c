import { inject, Injectable } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslateService } from '@core/i18n/translate';
import { NavigatorService } from '@core/navigation/navigator.service';
import type { Delivery } from '@core/server/delivery';

/** Whether this step's name says so. Beside it a "Cancel" could mean either, and so the other button is "No". */
export const cancels = (step?: TextKey): boolean => !!step?.endsWith('CANCEL');

/** The heading and the buttons of a question, by the keys of their texts. */
export interface Answers {
  /** "COMUN_BTN_CONFIRM" when missing. */
  heading?: TextKey;
  /** "COMUN_BTN_OK" when missing. */
  agree?: TextKey;
  /** "COMUN_BTN_CANCEL" when missing, or "COMUN_BTN_NO" where the step itself cancels something. */
  decline?: TextKey;
  /** Something goes for good: the button that agrees is red. */
  destroys?: boolean;
}

/** Asks before something happens that can't simply be undone. A question whose screen was left meanwhile stays away. */
@Injectable({ providedIn: 'root' })
export class ConfirmService {
  private readonly translate = inject(TranslateService);
  private readonly navigator = inject(NavigatorService);

  /** The question that is open. */
  private asking?: Promise<boolean>;

  /** Whether the user agreed; the question is already translated. A second tap on the way asks no second time. */
  async ask(question: string, answers: Answers = {}): Promise<boolean> {
    if (this.asking) return false;
    this.asking = this.answerTo(question, answers).finally(() => (this.asking = undefined));
    return this.asking;
  }

  /** The same for what no tap has brought up: it waits until another question is answered. */
  async askInTurn(question: string, answers?: Answers): Promise<boolean> {
    while (this.asking) await this.asking.catch(() => false);
    return this.ask(question, answers);
  }

  /** Whether to send something: asks only where an earlier try may have arrived. */
  async maySend({ isInDoubt }: Pick<Delivery, 'isInDoubt'>): Promise<boolean> {
    return !isInDoubt || this.ask(this.translate.instant('COMUN_SAVE_AGAIN'), { agree: 'COMUN_BTN_SAVE' });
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

  private async answerTo(question: string, answers: Answers): Promise<boolean> {
    const { heading = 'COMUN_BTN_CONFIRM', agree = 'COMUN_BTN_OK', destroys } = answers;
    const { decline = cancels(agree) ? 'COMUN_BTN_NO' : 'COMUN_BTN_CANCEL' } = answers;
    const isStillHere = this.navigator.here();
    const { AlertController } = await import('@ionic/angular/alert-controller');
    const role = destroys ? 'destructive' : 'ok';
    const alert = await new AlertController().create({
      header: this.translate.instant(heading),
      message: question,
      cssClass: 'question',
      buttons: [
        { text: this.translate.instant(decline), role: 'cancel' },
        { text: this.translate.instant(agree), role },
      ],
    });
    if (!isStillHere()) {
      alert.remove();
      return false;
    }
    await alert.present();
    return (await alert.onDidDismiss()).role === role;
  }
}
