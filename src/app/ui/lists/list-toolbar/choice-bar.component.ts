import { Component, inject, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';

/** One button of a toolbar. */
export interface BarChoice {
  icon: IconName;
  caption: TextKey;
  /** The names of what is chosen, or their keys, shown under the caption. */
  names?: readonly string[];
  /** The state of a button that switches something on and off. */
  isOn?: boolean;
  choose: () => unknown;
}

/** The bar above a list: how many records are shown, and a row of choices that scrolls sideways. */
@Component({
  selector: 'app-choice-bar',
  imports: [IconComponent, TranslatePipe],
  template: `
    <div class="list-toolbar">
      <!-- It stays, so that each change is spoken. -->
      <span class="list-toolbar-count" role="status">
        @if (startInfo(); as info) {
          <b>{{ info }}</b>
        }
        @if (datasTotal() && pagerTotal()) {
          1 - {{ datasTotal() }} / <b>{{ pagerTotal() }}</b>
        }
      </span>
      @if (counting() && !(datasTotal() && pagerTotal())) {
        <span class="coming"></span>
      }
      <div class="list-toolbar-row">
        @for (choice of choices(); track $index) {
          <button
            type="button"
            class="choice"
            [class.on]="choice.isOn"
            [attr.aria-pressed]="choice.isOn"
            [attr.aria-haspopup]="choice.isOn === undefined ? 'dialog' : null"
            (click)="choice.choose()"
          >
            <app-icon [name]="choice.icon" />
            <span>
              <span>{{ choice.caption | translate }}</span>
              @if (choice.names?.length) {
                <b>{{ joined(choice.names!) }}</b>
              }
            </span>
          </button>
        }
      </div>
    </div>
  `,
  styleUrl: './choice-bar.component.css',
})
export class ChoiceBarComponent {
  private readonly texts = inject(TranslateService);

  /** A label before all else. */
  readonly startInfo = input('');
  /** The counter shows while both are above 0. */
  readonly datasTotal = input<number | undefined>(0);
  readonly pagerTotal = input<number | undefined>(0);
  /** The counter is on its way: its place is kept, so that no choice moves from under a finger. */
  readonly counting = input(false);
  readonly choices = input.required<readonly BarChoice[]>();

  protected joined(names: readonly string[]): string {
    return names.map((name) => name && this.texts.nameOf(name)).join(',\u00a0');
  }
}
