import { Component, input } from '@angular/core';
import type { Named } from '@data/directory/records';

/** What a business or a professional does, as slanted tags. */
@Component({
  selector: 'specialization-tags',
  template: `
    <ul class="specialization-tags">
      @for (tag of tags(); track tag.id) {
        <li>
          <span>{{ tag.display_name }}</span>
        </li>
      }
    </ul>
  `,
  styles: ':host { display: block; }',
})
export class SpecializationTagsComponent {
  readonly tags = input.required<readonly Named[]>();
}
