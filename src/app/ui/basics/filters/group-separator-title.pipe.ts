import { Pipe, type PipeTransform } from '@angular/core';
import { injectTranslate, type Translate } from '@core/i18n/inject-translate';

/** The title of a group of records: the name of a pair, "Indefinite" without a value, else the value itself. */
export function groupSeparatorTitle(value: unknown, translate: Translate): unknown {
  if (Array.isArray(value)) return value[1] as unknown;
  return value || translate('COMUN_GROUPSBY_INDEFINITE');
}

/** `groupSeparatorTitle` in templates. */
@Pipe({ name: 'groupSeparatorTitle', pure: false })
export class GroupSeparatorTitlePipe implements PipeTransform {
  private readonly translate = injectTranslate();

  /** The field by which the records are grouped makes no difference. */
  transform(value: unknown, _field?: string): unknown {
    return groupSeparatorTitle(value, this.translate);
  }
}
