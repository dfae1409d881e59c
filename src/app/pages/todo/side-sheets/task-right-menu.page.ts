/*
 * Offers a single switch for the manual order and ends with the first flip. The opener passes the
 * present state in as `reorder` and gets the new one back as the sheet's result.
 */
import { Component, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';

/** Switches the task list's manual order, and closes with the new state. */
@Component({
  selector: 'app-task-right-menu',
  imports: [IconComponent, TranslatePipe],
  template: `
    <div class="form">
      <h2 class="unseen">{{ 'COMUN_ORDER' | translate }}</h2>
      <label class="switch-row">
        <app-icon name="menu-outline" />
        {{ 'COMUN_ORDER_MY_ORDER' | translate }}
        <input type="checkbox" role="switch" class="switch push" [checked]="reorder()" (change)="flip()" />
      </label>
    </div>
  `,
  styleUrls: ['../../../../theme/erp/page-edit.css', '../sheet.css'],
  styles: '.switch.push { margin-inline-start: auto; }',
})
export class TaskRightMenuPage {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly reorder = input(false);

  /**
   * The input itself isn't changed: opened with `false`, the sheet closes with `{ reorder: true
   * }`. Acting on it is left to the opener.
   */
  protected flip(): void {
    closeSheet(this.host, { reorder: !this.reorder() });
  }
}
