import { Component, input } from '@angular/core';
import type { Text } from '@core/server/types';
import { colorTone } from '@data/color-tone';
import { EMPTY } from '../filters/no-false.pipe';

/** A tag record, as far as its badge shows it. */
export interface Tag {
  display_name?: Text;
  name?: Text;
  color?: number | false;
}

/** A record's tags, each a badge in its own colour; "--" without any. */
@Component({
  selector: 'app-tag-badges',
  template: `
    @if (tags()?.length) {
      <ul class="badges">
        @for (tag of tags(); track $index) {
          <li class="badge" [id]="'badgeColor' + (tag.color || 0)" [style.--tone]="colorTone(tag.color)">
            {{ tag.display_name || tag.name || empty }}
          </li>
        }
      </ul>
    } @else {
      {{ empty }}
    }
  `,
  styles: ':host { display: block; overflow-wrap: anywhere; }',
})
export class TagBadgesComponent {
  readonly tags = input.required<readonly Tag[] | undefined>();

  protected readonly colorTone = colorTone;
  protected readonly empty = EMPTY;
}
