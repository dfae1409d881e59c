import { inject, type PipeTransform } from '@angular/core';
import { TranslateService } from '@core/i18n/translate';
import type { CodeLabel } from '@data/code-label';

/**
 * Base of the display filters that show a server's code as a text. Each names its table, and isn't pure, so that its
 * text follows the language.
 */
export abstract class CodeLabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  protected abstract readonly label: CodeLabel;

  transform(code: unknown): string {
    return this.label(code, this.translate);
  }
}
