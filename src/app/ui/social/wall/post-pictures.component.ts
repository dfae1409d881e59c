/*
 * Turns a post's paths into addresses and shows them as a row of buttons, with dots below when
 * there is more than one. Scrolling the row updates `shown`, which marks the dot. A tap opens the
 * full-screen viewer with the same addresses and the tapped index, so it starts at that picture.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { OnPostDirective } from './on-post.directive';

/** A post's pictures in a row that swipes; a tap shows them whole. */
@Component({
  selector: 'post-pictures',
  imports: [InsteadDirective, OnPostDirective, TranslatePipe],
  template: `
    <div class="row" (scroll)="onSwipe($event)">
      @for (picture of pictures(); track $index) {
        <button
          type="button"
          [onPost]="post()"
          [attr.aria-label]="'WALL_PICTURE' | translate: { number: $index + 1, count: pictures().length }"
          (click)="open($index)"
        >
          <img loading="lazy" alt="" instead="assets/imgs/imageerror.svg" [src]="picture" />
        </button>
      }
    </div>
    @if (pictures().length > 1) {
      <div class="dots">
        @for (picture of pictures(); track $index) {
          <i [class.shown]="$index === shown()"></i>
        }
      </div>
    }
  `,
  styleUrl: './post-pictures.component.css',
})
export class PostPicturesComponent {
  private readonly sheets = inject(SheetService);
  private readonly settings = inject(LocalConfigProvider);

  /** Paths on the server, or pictures as data URLs. */
  readonly paths = input.required<readonly string[]>();

  /** Its id, unless it is being written. */
  readonly post = input(0);

  /**
   * A path that starts with `/` gets the server in front; anything else, such as a data URL,
   * passes unchanged.
   */
  protected readonly pictures = computed(() =>
    this.paths().map((path) => (path.startsWith('/') ? this.settings.getServer() + path : path)),
  );
  protected readonly shown = signal(0);

  protected onSwipe({ target }: Event): void {
    // The listener sits on the row, and an element's scroll event does not bubble, so the target
    // is the row itself.
    const row = target as HTMLElement;
    // The nearest picture wins: at a width of 300, a scroll of 140 still gives 0 and one of 160
    // gives 1.
    this.shown.set(Math.round(row.scrollLeft / row.clientWidth));
  }

  protected open(first: number): void {
    // The viewer's code is imported at the tap, not along with the wall.
    const load = () => import('./picture-viewer.component').then((m) => m.PictureViewerComponent);
    void this.sheets.open(load, { pictures: this.pictures(), first }, '');
  }
}
