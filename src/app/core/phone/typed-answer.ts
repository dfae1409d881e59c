import type { Injector } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import type { TextKey } from '../i18n/text-key';
import { TranslateService } from '../i18n/translate';

/** Asks for a line of text, in place of a device that a browser lacks. Empty when the user cancels. */
export async function typedAnswer(injector: Injector, titleKey: TextKey, value = ''): Promise<string> {
  const texts = injector.get(TranslateService);
  const alert = await injector.get(AlertController).create({
    header: texts.instant(titleKey),
    inputs: [{ name: 'answer', type: 'text', value }],
    buttons: [
      { text: texts.instant('COMUN_BTN_CANCEL'), role: 'cancel' },
      { text: texts.instant('COMUN_BTN_OK'), role: 'confirm' },
    ],
  });
  await alert.present();
  const { data, role } = await alert.onDidDismiss<{ values: { answer: string } }>();
  return role === 'confirm' ? (data?.values.answer.trim() ?? '') : '';
}
