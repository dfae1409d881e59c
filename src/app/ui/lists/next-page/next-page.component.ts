import { Component, DestroyRef, effect, type ElementRef, inject, input, output, viewChild } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';

/** The last row of a list that goes on: asks for the next page while it is within `--ahead` of the screen. */
@Component({
  selector: 'app-next-page',
  imports: [ReadFailureComponent, TranslatePipe],
  template: `
    <span #near class="near"></span>
    @if (failed(); as failed) {
      <app-read-failure [failure]="failed.failure" (retry)="reached.emit()" />
    } @else {
      <div class="next-page">
        <span class="spinner"></span>
        {{ 'COMUN_LOADING' | translate }}
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
    .near {
      position: absolute;
      inset: calc(-1 * var(--ahead, 800px)) 0 0;
      pointer-events: none;
    }
  `,
})
export class NextPageComponent {
  /** The list's rows, anew after each read: when the end is still near then, the next page is due. */
  readonly held = input.required<readonly unknown[]>();
  /** Rows are still being drawn, so the end isn't yet where it will be. */
  readonly waits = input(false);
  /** The page didn't come: a tap or a scroll back to here asks for it again, and the first one waits for the tap. */
  readonly failed = input<{ failure: unknown }>();
  readonly reached = output();

  private readonly near = viewChild.required<ElementRef<Element>>('near');

  constructor() {
    const observer = new IntersectionObserver((reports) => {
      // On a busy phone several come at once: the last one holds.
      if (reports.at(-1)?.isIntersecting) this.reached.emit();
    });
    effect(() => {
      const isFirst = !this.held().length;
      // Watching anew reports the present state once more, so a later page's failure isn't looked at: it would be asked
      // for again at once.
      observer.disconnect();
      if (!this.waits() && !(isFirst && this.failed())) observer.observe(this.near().nativeElement);
    });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}
