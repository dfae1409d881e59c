import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { injectTranslate } from '@core/i18n/inject-translate';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { UtilsService } from '@core/links/utils.service';
import type { IdNamePair } from '@core/server/types';
import { amount } from '@ui/basics/filters/amount.pipe';
import { dateMultiFormat } from '@ui/basics/filters/date-multi-format.pipe';
import { EMPTY } from '@ui/basics/filters/no-false.pipe';
import { trueFalse } from '@ui/basics/filters/true-false.pipe';
import { isEmptyHtml } from '@ui/basics/html-view/empty-html';
import { HtmlViewComponent } from '@ui/basics/html-view/html-view.component';

export type FieldRowType = 'text' | 'number' | 'yes-no' | 'amount' | 'html' | 'web' | 'mail' | 'phone';

/**
 * A field of a record's view: the caption over its value, "--" when it has none. A pair shows its name, a list of pairs
 * a badge for each. A date needs its `format`, since a text may look like one. What stands between the tags takes the
 * value's place.
 */
@Component({
  selector: 'app-field-row',
  imports: [HtmlViewComponent, RouterLink, TranslatePipe],
  templateUrl: './field-row.component.html',
  styleUrls: ['../../../../theme/erp/page-view.css', './field-row.component.css'],
})
export class FieldRowComponent {
  private readonly links = inject(UtilsService);
  private readonly translate = injectTranslate();

  /** A translation key. */
  readonly label = input.required<TextKey>();
  readonly value = input<unknown>();
  readonly type = input<FieldRowType>('text');
  /** Of a date, as `dateMultiFormat` takes it. */
  readonly format = input('');
  /** Address of the view screen of a pair's record, up to its id: a tap opens it. */
  readonly view = input('');

  protected readonly tags = computed(() => {
    const value = this.value();
    return Array.isArray(value) && Array.isArray(value[0]) ? (value as IdNamePair[]) : undefined;
  });
  protected readonly html = computed(() => {
    const value = this.value();
    return this.type() === 'html' && !isEmptyHtml(value) ? (value as string) : undefined;
  });
  protected readonly text = computed(() => this.textOf(this.value()));
  protected readonly address = computed(() => {
    const value = this.value();
    return this.view() && Array.isArray(value) && value[0] ? this.view() + String(value[0]) : undefined;
  });
  protected readonly isContact = computed(() => ['web', 'mail', 'phone'].includes(this.type()) && !!this.value());

  /** Hands a web address, mail address or number to the phone. */
  protected openContact(): void {
    const value = this.value() as string;
    if (this.type() === 'mail') this.links.openLink_Mail(value);
    else if (this.type() === 'phone') this.links.openLink_Phone(value);
    else this.links.openLink_Web(value);
  }

  private textOf(value: unknown): string {
    if (this.format()) return dateMultiFormat(value, this.format());
    switch (this.type()) {
      case 'number':
        return typeof value === 'number' ? String(value) : EMPTY;
      case 'yes-no':
        return trueFalse(value, this.translate);
      case 'amount':
        return amount(value as number);
      case 'html':
        return EMPTY;
      default:
        return String((Array.isArray(value) ? value[1] : value) || EMPTY);
    }
  }
}
