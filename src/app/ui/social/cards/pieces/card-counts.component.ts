import { Component, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';

const ICONS = {
  product_ids: 'products-custom',
  member_ids: 'professionals-custom',
  event_ids: 'events-custom',
} satisfies Record<string, IconName>;

type Counted = keyof typeof ICONS;

/** What a card counts, in its order, with the translation keys for one of each and for any other number. */
export type CardCounts = readonly (readonly [field: Counted, one: TextKey, many: TextKey])[];

/** How many services, members and events a group has. */
@Component({
  selector: 'card-counts',
  imports: [IconComponent, TranslatePipe],
  template: `
    @for (count of counts(); track $index) {
      @let number = (group()[count[0]] || undefined)?.length;
      <p>
        <app-icon [name]="icons[count[0]]" />
        <b>{{ number ?? missing() }}</b>
        {{ count[number === 1 ? 1 : 2] | translate }}
      </p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vq-space-2);
      padding: var(--vq-space-2);
      font: var(--vq-label);
      overflow-wrap: normal;
      text-align: center;
    }
    /* a long word takes the room that its neighbours leave */
    p {
      flex: 1;
      min-width: max-content;
    }
    app-icon {
      display: block;
      width: 22px;
      height: 22px;
      margin: 0 auto 2px;
    }
    b {
      display: block;
      min-height: 1lh;
      font: var(--vq-head);
    }
  `,
  host: { class: 'icon-col' },
})
export class CardCountsComponent {
  readonly group = input.required<Partial<Record<Counted, readonly unknown[] | false>>>();
  readonly counts = input.required<CardCounts>();
  /** Stands for a number that the server didn't tell. */
  readonly missing = input('');

  protected readonly icons = ICONS;
}
