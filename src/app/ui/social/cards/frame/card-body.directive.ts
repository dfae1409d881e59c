import { Directive, output } from '@angular/core';

/** The part of a card that opens its record; the card's buttons lie outside it. */
@Directive({
  selector: '[cardBody]',
  host: {
    class: 'card-body',
    role: 'link',
    tabindex: '0',
    '(click)': 'cardBody.emit()',
    '(keydown.enter)': 'cardBody.emit()',
  },
})
export class CardBodyDirective {
  readonly cardBody = output();
}
