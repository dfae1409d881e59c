/*
 * Shows pictures in a row that scrolls sideways, where the scroll position decides which one
 * counts as shown. The buttons call `goTo`, which moves the row; the scroll event then brings
 * `onSwipe` to update `shown`, just as a finger's swipe does. A `ResizeObserver` calls `goTo`
 * again whenever the row's width changes, so the same picture stays in view.
 */
import { afterNextRender, Component, DestroyRef, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { closeSheet } from '@ui/basics/sheet/sheet.service';

/** Pictures over the whole screen, one beside the other. */
@Component({
  selector: 'picture-viewer',
  imports: [IconComponent, InsteadDirective, TranslatePipe],
  template: `
    <header>
      @let count = pictures().length;
      <h2 role="status" [class.unseen]="count === 1">
        {{ 'WALL_PICTURE' | translate: { number: shown() + 1, count } }}
      </h2>
      @if (count > 1) {
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'COMUN_BEFORE' | translate"
          (click)="goTo((shown() + count - 1) % count)"
        >
          <app-icon name="chevron-back-circle-outline" />
        </button>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'COMUN_NEXT' | translate"
          (click)="goTo((shown() + 1) % count)"
        >
          <app-icon name="chevron-forward-circle-outline" />
        </button>
      }
      <button type="button" class="icon-button" [attr.aria-label]="'COMUN_BACK' | translate" (click)="close()">
        <app-icon name="close-outline" />
      </button>
    </header>
    <div #row class="row" (scroll)="onSwipe()">
      @for (picture of pictures(); track $index) {
        <img loading="lazy" alt="" instead="assets/imgs/imageerror.svg" [src]="picture" />
      }
    </div>
  `,
  styleUrl: './picture-viewer.component.css',
})
export class PictureViewerComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly pictures = input.required<readonly string[]>();
  readonly first = input(0);

  protected readonly shown = signal(0);
  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');

  constructor() {
    // It has no width before the dialog is open, and another one when the phone is turned.
    const sized = new ResizeObserver(() => this.goTo(this.shown()));
    // Inputs and the row are not there yet in the constructor. `shown` is set before the observing
    // starts, because the observer's first call scrolls to it.
    afterNextRender(() => {
      this.shown.set(this.first());
      sized.observe(this.row().nativeElement);
    });
    inject(DestroyRef).onDestroy(() => sized.disconnect());
  }

  protected onSwipe(): void {
    const { scrollLeft, clientWidth } = this.row().nativeElement;
    // At a width of 400, a scroll of 790 gives 1.975 and so picture 2. A width of 0 is passed
    // over, as the division would give no usable number and the place would be lost.
    if (clientWidth) this.shown.set(Math.round(scrollLeft / clientWidth));
  }

  protected close(): void {
    closeSheet(this.host);
  }

  /**
   * Counts from 0 and expects an index within the list; the buttons wrap around before they call.
   * From the first of three, back gives (0 + 3 - 1) % 3 = 2, which at a width of 400 scrolls to
   * 800.
   */
  protected goTo(picture: number): void {
    const row = this.row().nativeElement;
    row.scrollLeft = row.clientWidth * picture;
  }
}
