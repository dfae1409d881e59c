/*
 * Lays out a form's fields in a grid, one edit-field for each name. The names come from the input
 * or else from the form's own table, and each edit-field then looks up its entry in the same
 * nearest form.
 */
import { Component, computed, inject, input } from '@angular/core';
import { EditFieldComponent } from './edit-field.component';
import { NearestForm } from './nearest-form';

/** All fields of the nearest form that have a label and a control, in the table's order; or those named. */
@Component({
  selector: 'edit-fields',
  imports: [EditFieldComponent],
  template: `
    @for (name of shown(); track name) {
      <edit-field [attr.name]="name" [class.half]="fields()[name]?.half" [name]="name" />
    }
  `,
  styles: `
    :host {
      display: grid;
      /* two beside each other where each has room for a date */
      grid-template-columns: repeat(auto-fill, minmax(min(100%, max(40%, 5.5em + 52px)), 1fr));
      align-items: start;
      gap: var(--field-gap, var(--vq-space-3)) var(--vq-space-2);
    }
    edit-field:not(.half) {
      grid-column: 1 / -1;
    }
  `,
})
export class EditFieldsComponent {
  private readonly frame = inject(NearestForm);

  /**
   * Taken as given, without the filter below: an empty list shows nothing, and a name that the
   * form lacks makes edit-field throw.
   */
  readonly names = input<readonly string[]>();

  protected readonly fields = computed(() => this.frame.form().fields);
  /**
   * Fields of kind "own" are left out, since the screen draws their control itself.
   */
  protected readonly shown = computed(
    () =>
      this.names() ??
      Object.keys(this.fields()).filter((name) => this.fields()[name]!.label && this.fields()[name]!.kind !== 'own'),
  );
}
