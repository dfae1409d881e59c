import { Component, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import type { Loadable } from '@core/tools/loadable';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { FieldRowComponent } from './field-row.component';

/** A field of a view whose records come with a read of their own, such as a team's members: a badge for each name. */
@Component({
  selector: 'app-names-row',
  imports: [FieldRowComponent, LoadedComponent],
  template: `
    <app-field-row [label]="label()">
      <app-loaded inline [of]="of()">
        <ul class="badges">
          @for (record of of().value(); track record.id) {
            <li class="badge name">{{ record.name }}</li>
          }
        </ul>
      </app-loaded>
    </app-field-row>
  `,
  styles: ':host { display: contents; }',
})
export class NamesRowComponent {
  /** A translation key. */
  readonly label = input.required<TextKey>();
  readonly of = input.required<Loadable<{ id: number; name: string }[]>>();
}
