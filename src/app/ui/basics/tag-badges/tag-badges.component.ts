import { Component, input } from '@angular/core';
import type { Text } from '@core/server/types';
import { EMPTY } from '../filters/no-false.pipe';

/** A tag record, as far as its badge shows it. */
export interface Tag {
  display_name?: Text;
  name?: Text;
  color?: number | false;
}

/** The tones of the server's colour numbers; 0 and those beyond the last keep the badge's grey. */
const TONES = [
  undefined,
  '#cf3a40',
  '#f77f00',
  '#e7aa0b',
  '#3aa7e8',
  '#7a3b69',
  '#e8799b',
  '#009cb6',
  '#27408b',
  '#d1248f',
  '#1a936f',
  '#8e3ec3',
];

/** A record's tags, each a badge in its own colour; "--" without any. */
@Component({
  selector: 'app-tag-badges',
  template: `
    @if (tags()?.length) {
      <ul class="badges">
        @for (tag of tags(); track $index) {
          <li class="badge" [id]="'badgeColor' + (tag.color || 0)" [style.--tone]="tones[tag.color || 0]">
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

  protected readonly tones = TONES;
  protected readonly empty = EMPTY;
}
