import { inject, type PipeTransform } from '@angular/core';
import type { CodeLabel } from '@data/code-label';
import { TranslateService } from '@core/i18n/translate';

/** Base of the display filters that show a server's code as a text; each names its table. */
export abstract class CodeLabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  protected abstract readonly label: CodeLabel;

  transform(code: unknown): string {
    return this.label(code, this.translate);
  }
}
