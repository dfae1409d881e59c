import { Directive, input } from '@angular/core';
import type { TabRowComponent } from './tab-row.component';

/** What the chosen one of these tabs shows: those who hear it are told its name. Without tabs it is nothing of its own. */
@Directive({
  selector: '[tabPanel]',
  host: {
    '[attr.role]': 'tabPanel() && "tabpanel"',
    '[attr.id]': 'tabPanel() && tabPanel()!.id + "panel"',
    '[attr.aria-labelledby]': 'tabPanel()?.chosenId()',
  },
})
export class TabPanelDirective {
  readonly tabPanel = input.required<Pick<TabRowComponent<unknown>, 'id' | 'chosenId'> | undefined>();
}
