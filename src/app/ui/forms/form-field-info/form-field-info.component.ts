import { Component, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';

/** A hint under a form field: that it must be filled, or a lasting note. */
@Component({
  selector: 'app-form-field-info',
  imports: [IconComponent, TranslatePipe],
  template: `
    @if (showWhen()) {
      <p role="status" [class]="'ion-color-' + (msgColor() || 'danger')">
        <app-icon [name]="msgIcon() || 'information-circle-outline'" />
        <span [innerHTML]="msgVar() || ('FORM_ERROR_NO_FIELD' | translate: { field: '' })"></span>
      </p>
    }
  `,
  styleUrl: './form-field-info.component.css',
})
export class FormFieldInfoComponent {
  readonly showWhen = input<unknown>();
  readonly msgIcon = input<IconName>();
  /** Name of a colour of the theme. */
  readonly msgColor = input<string>();
  /** Already translated; the dictionaries make the field's name bold. */
  readonly msgVar = input<string>();
}
