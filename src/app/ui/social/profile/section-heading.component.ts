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
  styles: `
    :host {
      display: block;
    }
    .block-header-advanced {
      display: flex;
      margin: var(--heading-margin, var(--vq-space-5) 0 var(--vq-space-1));
      border-bottom: 2px solid var(--ion-color-accent);
    }
    .golden-wrap {
      padding: var(--vq-space-1) var(--vq-space-4);
      border-radius: var(--vq-radius-s) var(--vq-radius-s) 0 0;
      background: var(--ion-color-accent);
      color: var(--text);
      font: var(--vq-label);
      font-weight: 700;
      text-transform: uppercase;
      letter-spacing: var(--vq-caps);
    }
  `,
})
export class SectionHeadingComponent {
  /** A translation key. */
  readonly label = input.required<TextKey>();
}
