import { Component, ElementRef, inject, input, output } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';

const STEPS: Record<string, number | undefined> = { ArrowLeft: -1, ArrowRight: 1 };

/** Several rows may live at once, on pages that wait for a return. */
let rows = 0;

/**
 * Tabs of one thing that is shown in parts. They are one stop of the tab key, and the arrow keys lead from one to the
 * next. What the chosen one shows bears a `[tabPanel]`.
 */
@Component({
  selector: 'app-tab-row',
  imports: [TranslatePipe],
  template: `
    @for (tab of tabs(); track tab[0]) {
      @let isChosen = tab[0] === chosen();
      <button
        type="button"
        role="tab"
        [id]="id + $index"
        [tabIndex]="isChosen ? 0 : -1"
        [attr.aria-selected]="isChosen"
        [attr.aria-controls]="isChosen ? id + 'panel' : null"
        (click)="chosenChange.emit(tab[0])"
      >
        {{ tab[1] | translate }}
      </button>
    }
  `,
  styleUrl: './tab-row.component.css',
  host: { role: 'tablist', '(keydown)': 'turn($event)' },
})
export class TabRowComponent<Tab> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Each with the key of its text. */
  readonly tabs = input.required<readonly (readonly [Tab, TextKey])[]>();
  readonly chosen = input.required<Tab | undefined>();
  readonly chosenChange = output<Tab>();

  /** Its tabs' ids are this with their place, their panel's with "panel". */
  readonly id = `tabs-${rows++}-`;

  /** The id of the chosen tab. */
  chosenId(): string {
    return this.id + this.tabs().findIndex(([tab]) => tab === this.chosen());
  }

  protected turn({ key, target }: KeyboardEvent): void {
    const step = STEPS[key];
    if (!step) return;
    const tabs = [...this.host.querySelectorAll('button')];
    const next = tabs.at((tabs.indexOf(target as HTMLButtonElement) + step) % tabs.length)!;
    next.focus();
    next.click();
  }
}
