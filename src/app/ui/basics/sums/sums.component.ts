import { Component, computed, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { amount } from '../filters/amount.pipe';

/** A translation key and its figure: a number shows as an amount, a text as it is, and nothing hides the row. */
export type SumRow = readonly [label: TextKey, figure: number | string | false | undefined, weight?: 'total'];

/**
 * Labels at the left, their figures at the right edge. Of class `compact`, it fits a card; `large` stands on a
 * page, and `band` puts its total on grey.
 */
@Component({
  selector: 'app-sums',
  imports: [TranslatePipe],
  template: `
    <dl>
      @for (row of shown(); track row.label) {
        <div [class.total]="row.isTotal">
          <dt>{{ caption(row.label | translate) }}</dt>
          <dd>{{ row.text }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './sums.component.css',
})
export class SumsComponent {
  readonly rows = input.required<readonly SumRow[]>();
  /** Whether the labels end in one, whatever their texts bring. */
  readonly colon = input(true);

  protected readonly shown = computed(() =>
    this.rows()
      .map(([label, figure, weight]) => ({
        label,
        text: typeof figure === 'number' ? amount(figure) : figure,
        isTotal: !!weight,
      }))
      .filter(({ text }) => text),
  );

  protected caption(label: string): string {
    return label.replace(/[:：]$/, '') + (this.colon() ? ':' : '');
  }
}
