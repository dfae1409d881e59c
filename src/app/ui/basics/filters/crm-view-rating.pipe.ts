import { Pipe, type PipeTransform } from '@angular/core';
import { injectTranslate, type Translate } from '@core/i18n/inject-translate';

/** The word for a lead's priority, which the server keeps as one of the texts "0" to "3"; nothing for anything else. */
export const crmViewRating = (value: unknown, translate: Translate): string =>
  typeof value === 'string' && /^[0-3]$/.test(value) ? translate(`CRM_COMUN_RATING_${value as '0'}`) : '';

/** `crmViewRating` in templates. */
@Pipe({ name: 'crmViewRating', pure: false })
export class CrmViewRatingPipe implements PipeTransform {
  private readonly translate = injectTranslate();

  transform(value: unknown): string {
    return crmViewRating(value, this.translate);
  }
}
