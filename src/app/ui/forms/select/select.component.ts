import {
  booleanAttribute,
  Component,
  computed,
  forwardRef,
  inject,
  input,
  numberAttribute,
  output,
} from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { FieldButtonComponent } from '../field/field-button.component';
import { FormField } from '../field/form-field';
import { chosenList, itemKey, itemText } from './choices';
import { SelectSheet } from './select-sheet';

/**
 * A field whose value is chosen from a list. Its value is the chosen item itself (a pair, a record), a list of them
 * with `multiple`; false or an empty list when cleared. What the list lacks stays chosen and is shown by its name.
 */
@Component({
  selector: 'app-select',
  imports: [FieldButtonComponent],
  template: `
    <app-field-button
      icon="chevron-down"
      [label]="label()"
      [text]="text()"
      [disabled]="isDisabled()"
      [required]="required()"
      [invalid]="invalid()"
      [describedBy]="describedBy()"
      [loading]="!items() && !isDisabled()"
      (open)="choose()"
    />
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => SelectComponent), multi: true }],
})
export class SelectComponent<T> extends FormField<unknown> {
  private readonly sheet = inject(SelectSheet);

  /** Pairs of value and text, or records; undefined while they are on their way. */
  readonly items = input.required<readonly T[] | undefined>();
  readonly multiple = input(false, { transform: booleanAttribute });
  /** The sheet's title where it isn't the label. */
  readonly title = input('');
  readonly confirmLabel = input<string>();
  readonly clearable = input(false, { transform: booleanAttribute });
  readonly searchable = input(true, { transform: booleanAttribute });
  /** Milliseconds that the search waits after the last key. */
  readonly searchDelay = input(0, { transform: numberAttribute });
  readonly opened = output();

  protected readonly text = computed(() => {
    const names = chosenList(this.value(), this.multiple()).map((item) => this.nameOf(item));
    return names.filter(Boolean).join(', ');
  });

  protected async choose(): Promise<void> {
    this.opened.emit();
    const chosen = await this.sheet.open<T>({
      title: this.title() || this.label(),
      items: this.items,
      chosen: this.value(),
      multiple: this.multiple(),
      confirmLabel: this.confirmLabel(),
      clearable: this.clearable(),
      searchable: this.searchable(),
      searchDelay: this.searchDelay(),
    });
    this.touched();
    if (chosen !== undefined && !this.isSame(chosen)) this.change(chosen);
  }

  /** A bare id is shown by the name that the list has for it. */
  private nameOf(item: unknown): string {
    const key = itemKey(item);
    return itemText(item) || itemText(this.items()?.find((other) => itemKey(other) === key));
  }

  private isSame(chosen: unknown): boolean {
    const keys = (value: unknown) => chosenList(value, this.multiple()).map(itemKey).sort().join('\n');
    return keys(chosen) === keys(this.value());
  }
}
