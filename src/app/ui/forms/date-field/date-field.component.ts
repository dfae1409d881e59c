import { booleanAttribute, Component, computed, forwardRef, inject, input } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { FieldButtonComponent } from '../field/field-button.component';
import { FormField } from '../field/form-field';
import { fromPicker, type LocalDate, shownDate } from './local-text';

/**
 * A field for a day ("YYYY-MM-DD"), or with `withTime` for a local time ("YYYY-MM-DD HH:mm:ss").
 * Whoever saves a time converts it to UTC.
 */
@Component({
  selector: 'app-date-field',
  imports: [FieldButtonComponent],
  template: `
    <app-field-button
      icon="calendar-outline"
      [label]="label()"
      [text]="text()"
      [disabled]="isDisabled()"
      [required]="required()"
      [invalid]="invalid()"
      [describedBy]="describedBy()"
      (open)="choose()"
    />
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DateFieldComponent), multi: true }],
})
export class DateFieldComponent extends FormField<LocalDate> {
  private readonly sheets = inject(SheetService);

  readonly withTime = input(false, { transform: booleanAttribute });
  /** What an empty field offers; the present moment when missing. */
  readonly start = input<LocalDate>();
  /** How the day is shown. */
  readonly format = input('DD/MM/YYYY');

  protected readonly text = computed(() => {
    return shownDate(this.value(), this.withTime() ? `${this.format()} HH:mm` : this.format());
  });

  protected async choose(): Promise<void> {
    const load = () => import('./date-sheet.component').then((m) => m.DateSheetComponent);
    const picked = await this.sheets.open<string | false>(load, {
      label: this.label(),
      value: this.value() || this.start(),
      withTime: this.withTime(),
      // A date that must be there can be changed, not cleared.
      clearable: !this.required() && !!this.text(),
    });
    this.touched();
    if (picked === undefined) return;
    const value = picked && fromPicker(picked, this.withTime());
    if (value !== this.value()) this.change(value);
  }
}
