import { Component, computed, effect, type ElementRef, input, model, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { typedNumber } from '../form/field-kinds';

/** A quantity between a minus and a plus, which step through whole numbers. What is typed counts as it stands. */
@Component({
  selector: 'app-stepper',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="icon-button"
      [attr.aria-label]="'COMUN_STEP_DOWN' | translate"
      [attr.aria-disabled]="isLowest()"
      (click)="step(-1)"
    >
      <app-icon name="remove-outline" />
    </button>
    <input #box inputmode="decimal" [attr.aria-label]="label()" (focus)="box.select()" (input)="take(box)" />
    <button type="button" class="icon-button" [attr.aria-label]="'COMUN_STEP_UP' | translate" (click)="step(1)">
      <app-icon name="add-outline" />
    </button>
    <span class="unseen" role="status">{{ stepped() }}</span>
  `,
  styleUrl: './stepper.component.css',
  host: { role: 'group', '[attr.aria-label]': 'label()' },
})
export class StepperComponent {
  /** What is counted, for those who can't see it; already translated. */
  readonly label = input.required<string>();
  /** Null while the box holds no number. */
  readonly value = model.required<number | null>();
  /** Where the minus stops. */
  readonly min = input(0);
  /** What an emptied box shows at once; it stays empty when missing. */
  readonly whenEmpty = input<number>();

  private readonly box = viewChild.required<ElementRef<HTMLInputElement>>('box');

  private readonly whole = computed(() => Math.trunc(this.value() ?? 0));
  protected readonly isLowest = computed(() => (this.value() ?? 0) <= this.min());

  /** Told, since the focus is on the button; what is typed tells itself. */
  protected readonly stepped = signal<number | null>(null);

  constructor() {
    effect(() => {
      const box = this.box().nativeElement;
      // Writing back what was just typed ("12." as "12") would move the caret.
      if (numberIn(box) !== this.value()) box.value = String(this.value() ?? '');
    });
  }

  protected step(by: 1 | -1): void {
    if (by < 0 && this.isLowest()) return;
    this.value.set(Math.max(this.whole() + by, this.min()));
    this.stepped.set(this.value());
  }

  protected take(box: HTMLInputElement): void {
    this.stepped.set(null);
    const whenEmpty = this.whenEmpty();
    if (!box.value && whenEmpty !== undefined) {
      box.value = String(whenEmpty);
      // The next digit replaces it.
      box.select();
    }
    this.value.set(numberIn(box));
  }
}

/** A number box of the browser's own would drop the comma of "1,5". */
function numberIn(box: HTMLInputElement): number | null {
  const value = typedNumber(box.value);
  return typeof value === 'number' ? value : null;
}
