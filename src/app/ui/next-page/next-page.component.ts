import { Component, DestroyRef, effect, type ElementRef, inject, input, output, viewChild } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';

/** The last row of a list that goes on: asks for the next page while it is near the screen. */
@Component({
  selector: 'app-next-page',
  imports: [TranslatePipe],
  template: `
    <span #near class="near"></span>
    <div class="next-page">
      <span class="spinner"></span>
      {{ 'COMUN_LOADING' | translate }}
    </div>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
    .near {
      position: absolute;
      inset: -800px 0 0;
      pointer-events: none;
    }
  `,
})
export class NextPageComponent {
  /** How much the list holds: when it has grown and its end is still near, the next page is due. */
  readonly held = input.required<number>();
  readonly reached = output();

  private readonly near = viewChild.required<ElementRef<Element>>('near');

  constructor() {
    const observer = new IntersectionObserver(([seen]) => {
      if (seen?.isIntersecting) this.reached.emit();
    });
    effect(() => {
      this.held();
      // Watching anew reports the present state once more.
      observer.disconnect();
      observer.observe(this.near().nativeElement);
    });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}
