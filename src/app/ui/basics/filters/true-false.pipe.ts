/*
 * Words a flag as a translated yes or no by strict comparison, so 1 and 'true' read as no; the
 * pipe adds the injected translator.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { injectTranslate, type Translate } from '@core/i18n/inject-translate';

/** Yes for true, no for everything else. */
export const trueFalse = (value: unknown, translate: Translate): string =>
  translate(value === true ? 'COMUN_YES' : 'COMUN_NO');

/** `trueFalse` in templates. */
@Pipe({ name: 'trueFalse', pure: false })
export class TrueFalsePipe implements PipeTransform {
  private readonly translate = injectTranslate();

  transform(value: unknown): string {
    return trueFalse(value, this.translate);
  }
}
