import { Component, computed, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@core/i18n/translate';
import { DateFieldComponent } from '@ui/forms/date-field/date-field.component';
import { injectTranslate } from '@ui/basics/filters/translate';
import { FormFieldInfoComponent } from '@ui/forms/form-field-info/form-field-info.component';
import { SelectComponent } from '@ui/forms/select/select.component';
import { RecordEditComponent } from './record-edit.component';

/** How a field is typed; choices and dates are known from the form's table. */
export type FieldKind = 'text' | 'email' | 'tel' | 'number' | 'area' | 'switch';

/** One field of a form, with the hint that it must be filled. */
@Component({
  selector: 'edit-field',
  imports: [DateFieldComponent, FormFieldInfoComponent, FormsModule, SelectComponent, TranslatePipe],
  templateUrl: './edit-field.component.html',
  styleUrls: ['../../../../theme/erp/page-edit.css', './edit-field.component.css'],
})
export class EditFieldComponent {
  private readonly translate = injectTranslate();
  private readonly frame = inject(RecordEditComponent);

  /** The server's name of the field. */
  readonly name = input.required<string>();
  /** A translation key. */
  readonly label = input.required<string>();
  readonly kind = input<FieldKind>('text');

  protected readonly edit = this.frame.edit;
  protected readonly title = computed(() => this.translate(this.label()));
  protected readonly lookup = computed(() => this.frame.table().lookups[this.name()]);
  protected readonly date = computed(() => this.frame.table().dates?.[this.name()]);
  protected readonly value = computed(() => this.edit().data()?.[this.name()]);
  protected readonly isMissing = computed(() => this.edit().missing().includes(this.name()));

  protected change(value: unknown): void {
    this.edit().change(this.name(), value);
  }
}
