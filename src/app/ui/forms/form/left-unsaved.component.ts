import { Component, input, signal } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { Keeping } from '@core/navigation/kept-forms';
import { pause } from '@core/tools/pause';

/** Offers what was left unsaved at an earlier opening of the form that stands below. */
@Component({
  selector: 'left-unsaved',
  imports: [TranslatePipe],
  template: `
    @if (isPlaced() && keeping()?.isOffering()) {
      <p>{{ 'FORM_LEFT_UNSAVED' | translate }}</p>
      <div>
        <button type="button" class="button quiet" (click)="answer('drop')">
          {{ 'FORM_LEFT_DROP' | translate }}
        </button>
        <button type="button" class="button" (click)="answer('goOn')">{{ 'FORM_LEFT_GO_ON' | translate }}</button>
      </div>
    }
  `,
  styleUrl: '../../basics/info-box/info-box.css',
  styles: `
    :host,
    div {
      display: flex;
      flex-wrap: wrap;
      justify-content: flex-end;
      gap: var(--vq-space-2);
    }
    :host(:empty) {
      display: contents;
    }
    :host(.bar) p {
      flex-basis: 8rem;
    }
  `,
  host: { class: 'bar note', role: 'status' },
})
export class LeftUnsavedComponent {
  readonly keeping = input<Keeping>();

  /** A status is read out only where it stood empty before. */
  protected readonly isPlaced = signal(false);

  constructor() {
    void this.place(100);
  }

  /** The next offer comes after a double tap. */
  protected answer(how: 'drop' | 'goOn'): void {
    if (!this.isPlaced()) return;
    this.keeping()![how]();
    void this.place(500);
  }

  private async place(delay: number): Promise<void> {
    this.isPlaced.set(false);
    await pause(delay);
    this.isPlaced.set(true);
  }
}
