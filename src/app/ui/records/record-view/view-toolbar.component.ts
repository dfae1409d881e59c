import { Component, inject, input } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';

/** One action of a footer. */
export interface FootButton {
  /** A translation key. */
  label: TextKey;
  /** The action runs only once the user has confirmed it. */
  ask: boolean;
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
          <button type="button" [disabled]="button.disabled" (click)="onClickButton(button)">
            {{ button.label | translate }}
          </button>
        }
      </div>
    }
  `,
  styleUrl: '../../../../theme/erp/page-view.css',
})
export class ViewToolbarComponent {
  private readonly confirm = inject(ConfirmService);
  private readonly translate = injectTranslate();

  readonly buttons = input.required<readonly FootButton[]>();

  protected async onClickButton({ label, ask, handler }: FootButton): Promise<void> {
    if (!ask || (await this.confirm.ask(`${this.translate(label)}?`))) handler();
  }
}
