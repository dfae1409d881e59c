import { Directive, ElementRef, inject, input } from '@angular/core';

/** Names the picture that stands in the frame of one that can't be loaded. */
@Directive({ selector: 'img[instead]', host: { '(error)': 'replace()' } })
export class InsteadDirective {
  private readonly picture = inject<ElementRef<HTMLImageElement>>(ElementRef).nativeElement;

  readonly instead = input.required<string>();

  protected replace(): void {
    if (!this.picture.src.endsWith(this.instead())) this.picture.src = this.instead();
  }
}
