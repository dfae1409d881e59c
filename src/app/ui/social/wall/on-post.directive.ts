import { Directive, input } from '@angular/core';

let buttons = 0;

/** A button on a post, whose id it is given: for screen readers its name goes on with the post's. */
@Directive({ selector: 'button[onPost]', host: { '[id]': 'id', '[attr.aria-labelledby]': 'id + " post-" + onPost()' } })
export class OnPostDirective {
  readonly onPost = input.required<number>();

  protected readonly id = `on-post-${buttons++}`;
}
