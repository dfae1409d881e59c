import { Pipe, type PipeTransform } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import type { CodeLabel } from '@data/code-label';

/** A server's code in words, by one of the tables in `data/`: `{{ order.state | label: salesStatus }}`. */
@Pipe({ name: 'label', pure: false })
export class LabelPipe implements PipeTransform {
  private readonly translate = injectTranslate();

  transform(code: unknown, words: CodeLabel): string {
    return words(code, this.translate);
  }
}
