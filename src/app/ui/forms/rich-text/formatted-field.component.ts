import { Component, input, model } from '@angular/core';
import { Loadable } from '@core/tools/loadable';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { RichTextComponent } from './rich-text.component';

/** `<app-rich-text>`, whose editor is fetched only once such a field is shown. */
@Component({
  selector: 'app-formatted-field',
  imports: [LoadedComponent, RichTextComponent],
  template: `
    <app-loaded [of]="editor">
      @defer (when editor.value()) {
        <app-rich-text
          [label]="label()"
          [required]="required()"
          [invalid]="invalid()"
          [describedBy]="describedBy()"
          [(value)]="value"
        />
      }
    </app-loaded>
  `,
  styles: ':host { display: block; min-width: 0; border-radius: var(--vq-radius-m); }',
})
export class FormattedFieldComponent {
  readonly label = input.required<string>();
  readonly required = input(false);
  readonly invalid = input(false);
  readonly describedBy = input<string>();
  readonly value = model.required<string>();

  /** Its code. A deferred block would not ask for it again after a failure. */
  protected readonly editor = new Loadable<unknown>();

  constructor() {
    void this.editor.load(() => import('./rich-text.component'));
  }
}
