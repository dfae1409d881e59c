/*
 * Draws a form field as a button that holds no value of its own: its owner passes in the text and
 * the states, and gets an event when the button is pressed. The owner then opens the choice and
 * passes the new text back in.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';

/** A framed field whose value is chosen elsewhere: caption, value, icon; a tap opens the choice. */
@Component({
  selector: 'app-field-button',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="field"
      aria-haspopup="dialog"
      [attr.aria-invalid]="invalid()"
      [attr.aria-describedby]="describedBy()"
      [class.invalid-field]="invalid()"
      [disabled]="disabled()"
      (click)="open.emit()"
    >
      <small [class.must]="required()">
        {{ label() }}
        @if (required()) {
          <i role="img" [attr.aria-label]="'FORM_REQUIRED' | translate"></i>
        }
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
  /**
   * A disabled native button fires no click, so `open` stays silent too.
   */
  readonly disabled = input(false);
  /**
   * Only draws the mark; whether a value is there is for the owner to check.
   */
  readonly required = input(false);
  readonly invalid = input(false);
  /**
   * While undefined, the attribute is left off the button.
   */
  readonly describedBy = input<string>();
  /** What can be chosen is still on its way. */
  readonly loading = input(false);
  readonly open = output();
}
