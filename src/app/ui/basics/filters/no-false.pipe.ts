import { Pipe, type PipeTransform } from '@angular/core';
import { injectTranslate, type Translate } from '@core/i18n/inject-translate';
import type { TextKey } from '@core/i18n/text-key';

/** Stands where a field is empty: false, null, absent, 0, not a number or an empty text. */
export const EMPTY = '--';

/** The value, or "--" for an empty one. Lists and records are never empty. */
export const noFalse = <T>(value: T): T | string => value || EMPTY;

/** The same with a word of its own, named by its key, for an empty value. */
export const noFalseAnswer = <T>(value: T, answer: TextKey | undefined, translate: Translate): T | string =>
  value || (answer ? translate(answer) : EMPTY);

/** `noFalse` in templates. */
@Pipe({ name: 'noFalse' })
export class NoFalsePipe implements PipeTransform {
  readonly transform = noFalse;
}

/** `noFalseAnswer` in templates. */
@Pipe({ name: 'noFalseAnswer', pure: false })
export class NoFalseAnswerPipe implements PipeTransform {
  private readonly translate = injectTranslate();

  transform<T>(value: T, answer?: TextKey): T | string {
    return noFalseAnswer(value, answer, this.translate);
  }
}
