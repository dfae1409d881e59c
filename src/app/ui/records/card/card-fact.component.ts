/*
 * Lays out one line of a card: the icon, then a span with the optional translated caption and the
 * projected value, then a `card-amount` if one is given. That amount has its own slot outside the
 * span, so it can sit at the far end. A line takes the full width unless it is the last child or a
 * `card-amount` follows it.
 */
import { Component, input, numberAttribute } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';

/** A line of a record's card: an icon, a caption if it has one, and the value that stands inside it. */
@Component({
  selector: 'card-fact',
  imports: [IconComponent, TranslatePipe],
  template: `
    <app-icon [name]="icon()" [class]="'item-color' + colour()" />
    <span>
      @if (label(); as label) {
        <b>{{ label | translate }}:</b>&ngsp;
      }
      <ng-content />
    </span>
    <ng-content select="card-amount" />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 1 100%;
      gap: var(--vq-space-2);
      min-width: 0;
      padding-top: var(--vq-space-1);
      font: var(--vq-detail);
      overflow-wrap: anywhere;
    }
    /* beside it stands the amount, or the room of the card's buttons */
    :host(:last-child),
    :host(:has(+ card-amount)) {
      flex-basis: auto;
    }
    app-icon {
      width: 20px;
      height: 20px;
    }
    b {
      font-weight: 600;
    }
    .item-color1 {
      color: #0079bf;
    }
    .item-color2 {
      color: #e7aa0b;
    }
    .item-color3 {
      color: #1a890c;
    }
    .item-color4 {
      color: #ff4a52;
    }
    .item-color5 {
      color: #f95b0c;
    }
    .item-color6 {
      color: #ff80ce;
    }
    .item-color7 {
      color: #00c2e0;
    }
  `,
})
export class CardFactComponent {
  /**
   * The colour arrives as attribute text, so "3" becomes 3 and picks the class `item-color3`; a
   * number without such a class leaves the icon in the inherited colour.
   */
  readonly icon = input.required<IconName>();
  /** The icon's, from 1 to 7. */
  readonly colour = input.required({ transform: numberAttribute });
  /** A translation key. */
  readonly label = input<TextKey>();
}
