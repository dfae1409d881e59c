/*
 * Draws names as slanted tags that wrap onto further lines. The item is skewed by -12 degrees and
 * the span inside by 12, which cancel out, so only the box slants and the text stays upright. The
 * span must stay inline-block, as a transform has no effect on a plain inline element.
 */
import { Component, input } from '@angular/core';
import type { Named } from '@data/directory/records';

/** What a business or a professional does, as tags with the slant of the mark. */
@Component({
  selector: 'specialization-tags',
  template: `
    <ul>
      @for (tag of tags(); track tag.id) {
        <li>
          <span>{{ tag.display_name }}</span>
        </li>
      }
    </ul>
  `,
  styles: `
    :host {
      display: block;
    }
    ul {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vq-space-2);
      padding-inline-start: 3px;
    }
    li {
      padding: var(--vq-space-1) var(--vq-space-3);
      border-radius: 4px;
      background: var(--ion-color-accent);
      color: var(--text);
      font: var(--vq-label);
      letter-spacing: var(--vq-caps);
      text-transform: uppercase;
      transform: skewX(-12deg);
    }
    span {
      display: inline-block;
      transform: skewX(12deg);
    }
  `,
})
export class SpecializationTagsComponent {
  readonly tags = input.required<readonly Named[]>();
}
