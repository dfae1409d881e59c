import { Component, input, output } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';

/**
 * Records that hang on this one: what they are, and a button with their number, which is disabled at 0. Where the server
 * tells no number, nothing shows.
 */
@Component({
  selector: 'app-counter',
  imports: [IconComponent, TranslatePipe],
  template: `
    @let figure = text() || count() || 0;
    <app-icon [name]="icon()" />
    <span class="whole-words">{{ label() | translate }}</span>
    <ng-content />
    <button
      type="button"
      class="button quiet push"
      [attr.aria-label]="(label() | translate) + ': ' + figure"
      [disabled]="!count()"
      (click)="open.emit()"
    >
      <b>{{ figure }}</b>
      <app-icon name="chevron-forward" />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--vq-space-3);
      padding: var(--vq-space-1) 0;
      font-weight: 600;
    }
    :host([hidden]) {
      display: none;
    }
    :host > app-icon {
      color: var(--vq-act);
    }
    button.button {
      flex: none;
      gap: var(--vq-space-1);
      padding: 0 var(--vq-space-2) 0 var(--vq-space-3);
    }
    b {
      min-width: 24px;
      padding: var(--vq-space-1) var(--vq-space-2);
      border-radius: 12px;
      background: var(--vq-act);
      color: var(--vq-on-act);
      font: var(--vq-label);
      font-weight: 700;
    }
  `,
  host: { '[hidden]': 'count() === undefined' },
})
export class CounterComponent {
  readonly icon = input.required<IconName>();
  /** A translation key. */
  readonly label = input.required<TextKey>();
  readonly count = input.required<number | false | undefined>();
  /** Shown in place of the number, such as an amount. */
  readonly text = input('');
  readonly open = output();
}
