/*
 * Draws two optional inputs straight through the template, with no state of its own. Missing tags
 * become an empty list, so the length check works before a value is set and an empty list draws no
 * tag row. With neither part drawn, the `:host(:empty)` style removes the margins too.
 */
import { Component, input } from '@angular/core';
import type { Text } from '@core/server/types';
import type { Named, Nested } from '@data/directory/records';
import { SpecializationTagsComponent } from '../cards/pieces/specialization-tags.component';

/** What opens the sheet of a profile: its slogan and its specializations, each where there are any. */
@Component({
  selector: 'profile-intro',
  imports: [SpecializationTagsComponent],
  template: `
    @let tags = this.tags() || [];
    @if (slogan()) {
      <p>{{ slogan() }}</p>
    }
    @if (tags.length) {
      <specialization-tags [tags]="tags" />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--vq-space-3);
      margin-block: var(--vq-space-5) var(--vq-space-3);
    }
    :host(:empty) {
      display: none;
    }
    p {
      font: var(--vq-head);
      font-weight: 600;
    }
  `,
})
export class ProfileIntroComponent {
  readonly slogan = input<Text>();
  readonly tags = input<Nested<Named>>();
}
