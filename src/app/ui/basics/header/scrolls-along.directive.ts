import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/** A phone held sideways. An open keyboard makes one held upright as low, but not as wide. */
const SIDEWAYS = '(max-height: 480px) and (min-width: 560px)';
/** A phone that is narrower for its text breaks titles into so many lines that the content gets no room. */
const NARROW_REM = 12;

/**
 * What stands over or under a screen's content. On a phone held sideways, or narrow for the size of its text, it
 * scrolls along at the content's top, which would have no room beside it.
 */
@Directive({ selector: '[scrollsAlong]', host: { class: 'scrolls-along' } })
export class ScrollsAlongDirective {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly sideways = matchMedia(SIDEWAYS);
  /** Holds its place. */
  private readonly home = document.createComment('');

  constructor() {
    const place = () => this.place();
    afterNextRender(place);
    this.sideways.addEventListener('change', place);
    inject(DestroyRef).onDestroy(() => {
      this.sideways.removeEventListener('change', place);
      this.home.remove();
    });
  }

  private place(): void {
    if (!this.sideways.matches && !isNarrow()) return this.home.replaceWith(this.host);
    const content = this.host.closest('.ion-page')?.querySelector('ion-content');
    const isInside = this.host.parentElement?.closest('.scrolls-along');
    if (!content || isInside) return;
    const above = [...content.querySelectorAll(':scope > .scrolls-along')].at(-1);
    this.host.before(this.home);
    if (above) above.after(this.host);
    else content.prepend(this.host);
  }
}

/** The column of a wide window never is. */
const isNarrow = () => innerWidth < NARROW_REM * parseFloat(getComputedStyle(document.documentElement).fontSize);
