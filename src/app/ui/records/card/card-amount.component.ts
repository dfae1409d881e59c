import { Component, input } from '@angular/core';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** What a record's card amounts to: a line of its own, or the end of a `<card-fact>`. */
@Component({
  selector: 'card-amount',
  imports: [AmountPipe, IconComponent],
  template: `
    <app-icon name="cash-outline" />
    {{ value() | amount }}
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--vq-space-2);
      margin-inline-start: auto;
      padding-inline-start: var(--vq-space-2);
      font: var(--vq-body);
      font-weight: 600;
      white-space: nowrap;
    }
    app-icon {
      width: 20px;
      height: 20px;
      color: #f95b0c;
    }
  `,
})
export class CardAmountComponent {
  readonly value = input.required<number>();
}
