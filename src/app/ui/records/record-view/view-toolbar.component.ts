import { Component, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';

/** One action of a footer. */
export interface FootButton {
  /** A translation key. */
  label: TextKey;
  disabled?: boolean;
  handler: () => void;
}

/** The bar of actions in the foot of a record's view and of some forms. */
@Component({
  selector: 'app-view-toolbar',
  imports: [TranslatePipe],
  template: `
    @if (buttons().length) {
      <div class="view-toolbar">
        @for (button of buttons(); track button.label) {
          <button type="button" [disabled]="button.disabled" (click)="button.handler()">
            {{ button.label | translate }}
          </button>
        }
      </div>
    }
  `,
  styleUrl: '../../../../theme/erp/page-view.css',
})
export class ViewToolbarComponent {
  readonly buttons = input.required<readonly FootButton[]>();
}
