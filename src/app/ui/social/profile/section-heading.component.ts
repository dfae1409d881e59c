import { Component, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';

/** The heading of a part of a profile or of its form: an index tab on a line. */
@Component({
  selector: 'section-heading',
  imports: [TranslatePipe],
  template: `
    <h2 class="block-header-advanced">
      <span class="golden-wrap">{{ label() | translate }}</span>
    </h2>
  `,
  styles: ':host { display: block; }',
  styleUrl: '../../../../theme/velquin/section-heading.css',
})
export class SectionHeadingComponent {
  /** A translation key. */
  readonly label = input.required<TextKey>();
}
