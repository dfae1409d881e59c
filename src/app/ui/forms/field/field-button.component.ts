import { Component, input, output } from '@angular/core';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';

/** A framed field whose value is chosen elsewhere: caption, value, icon; a tap opens the choice. */
@Component({
  selector: 'app-field-button',
  imports: [IconComponent],
  template: `
    <button
      type="button"
      class="field"
      aria-haspopup="dialog"
      [class.invalid-field]="invalid()"
      [disabled]="disabled()"
      (click)="open.emit()"
    >
      <small>
        {{ label() }}
        @if (loading()) {
          <i class="dots" aria-hidden="true"></i>
        }
      </small>
      <span>{{ text() }}</span>
      <app-icon [name]="icon()" />
    </button>
  `,
  styleUrls: ['../../../../theme/erp/page-edit.css', './field-button.component.css'],
})
export class FieldButtonComponent {
  readonly label = input.required<string>();
  readonly text = input('');
  readonly icon = input.required<IconName>();
  readonly disabled = input(false);
  readonly invalid = input(false);
  /** What can be chosen is still on its way. */
  readonly loading = input(false);
  readonly open = output();
}
