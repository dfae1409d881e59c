import { Component, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';

/** A line of a profile: a caption and its value, or that there is none. */
@Component({
  selector: 'profile-fact',
  imports: [TranslatePipe],
  template: `
    <b>{{ label() | translate }}:</b>
    {{ value() || ('COMUN_ANSWER_UNDEFINED' | translate) }}
  `,
  styles: ':host { display: block; margin-block: var(--vq-space-3); } b { font-weight: 600; }',
})
export class ProfileFactComponent {
  /** A translation key. */
  readonly label = input.required<TextKey>();
  readonly value = input.required<string | false | null | undefined>();
}
