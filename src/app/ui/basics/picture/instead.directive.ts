import { Directive, ElementRef, inject, input } from '@angular/core';

/** Names the picture that stands in the frame of one that can't be loaded. */
@Directive({ selector: 'img[instead]', host: { '(error)': 'replace()', '(window:online)': 'tryAgain()' } })
export class InsteadDirective {
  private readonly picture = inject<ElementRef<HTMLImageElement>>(ElementRef).nativeElement;

  readonly instead = input.required<string>();
  private failed = '';

  protected replace(): void {
    if (this.isReplaced()) return;
    this.failed = this.picture.src;
    this.picture.src = this.instead();
  }

  /** Perhaps only the line was cut. */
  protected tryAgain(): void {
    if (this.failed && this.isReplaced()) this.picture.src = this.failed;
  }

  private isReplaced(): boolean {
    return this.picture.src.endsWith(this.instead());
  }
}
