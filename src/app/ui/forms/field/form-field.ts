import { booleanAttribute, computed, Directive, input, signal } from '@angular/core';
import type { ControlValueAccessor } from '@angular/forms';

/** What the fields that open a sheet share: caption, states, and the ties to `ngModel` and reactive forms. */
@Directive()
export abstract class FormField<Value> implements ControlValueAccessor {
  /** Already translated; also the title of the sheet. */
  readonly label = input.required<string>();
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly required = input(false, { transform: booleanAttribute });
  /** Draws the red edge of a field that must be filled. */
  readonly invalid = input(false, { transform: booleanAttribute });
  /** The id of its hint. */
  readonly describedBy = input<string>();

  protected readonly value = signal<Value | undefined>(undefined);
  private readonly disabledByForm = signal(false);
  protected readonly isDisabled = computed(() => this.disabled() || this.disabledByForm());

  private report: (value: Value) => void = () => undefined;
  protected touched: () => void = () => undefined;

  writeValue(value: Value | undefined): void {
    this.value.set(value);
  }

  registerOnChange(report: (value: Value) => void): void {
    this.report = report;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.disabledByForm.set(disabled);
  }

  /** Takes a value that the user has chosen. */
  protected change(value: Value): void {
    this.value.set(value);
    this.report(value);
  }
}
