import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/** A phone held sideways. An open keyboard makes one held upright as low, but not as wide. */
const LOW = '(max-height: 480px) and (min-width: 560px)';

/** What stands over or under a list. On a low screen it scrolls with the list, which would have no room beside it. */
@Directive({ selector: '[scrollsWithList]' })
export class ScrollsWithListDirective {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly low = matchMedia(LOW);
  /** Holds its place. */
  private readonly home = document.createComment('');

  constructor() {
    const place = () => this.place();
    afterNextRender(place);
    this.low.addEventListener('change', place);
    inject(DestroyRef).onDestroy(() => this.low.removeEventListener('change', place));
  }

  private place(): void {
    if (!this.low.matches) return this.home.replaceWith(this.host);
    const content = this.host.closest('.ion-page')?.querySelector('ion-content');
    // The totals stand under the toolbar.
    const toolbar = this.host.matches('ion-footer') && content?.querySelector('record-list-bar');
    const above = toolbar || content?.querySelector('ion-refresher');
    if (!above) return;
    this.host.before(this.home);
    above.after(this.host);
  }
}
