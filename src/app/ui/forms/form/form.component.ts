import { Component, computed, effect, ElementRef, forwardRef, inject, input, output } from '@angular/core';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { EditFieldsComponent } from './edit-fields.component';
import type { FormState } from './form-state';
import { LeftUnsavedComponent } from './left-unsaved.component';
import { NearestForm, showFirstHint } from './nearest-form';

/**
 * A form: the fields that stand inside it, or else all of its fields. It offers what was left unsaved, and to ask again
 * for what didn't come.
 */
@Component({
  selector: 'app-form',
  imports: [EditFieldsComponent, LeftUnsavedComponent, ReadFailureComponent],
  template: `
    <left-unsaved [keeping]="state().keeping" />
    @if (missing(); as failed) {
      <app-read-failure class="bar note" [failure]="failed.failure" (retry)="askAgain()" />
    }
    <ng-content><edit-fields /></ng-content>
  `,
  styles: `
    :host {
      display: grid;
      grid-auto-rows: max-content;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--field-gap, var(--vq-space-3));
      padding: var(--vq-space-4);
    }
  `,
  providers: [{ provide: NearestForm, useExisting: forwardRef(() => FormComponent) }],
})
export class FormComponent<T> implements NearestForm {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly state = input.required<FormState<T>>();
  /** Something else that the form needs didn't come, such as its defaults. */
  readonly failed = input<{ failure: unknown }>();
  readonly retry = output();

  readonly form = computed(() => this.state() as unknown as FormState);

  protected readonly missing = computed(() => {
    const [choices] = this.state().choices.failed();
    return this.failed() ?? (choices && { failure: choices.failure() });
  });

  constructor() {
    effect(() => {
      if (this.state().failedChecks()) showFirstHint(this.host);
    });
  }

  protected askAgain(): void {
    this.state().choices.retry();
    if (this.failed()) this.retry.emit();
  }
}
