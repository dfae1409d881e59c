import { Component, contentChild, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import type { RecordRow } from '@core/server/types';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { RecordCardDirective } from './record-card.directive';
import { RecordListBarComponent } from './record-list-bar.component';
import { RecordListBodyComponent } from './record-list-body.component';
import type { RecordListPage } from './record-list.page';

/**
 * The frame of a list's screen: header with search and toolbar, rows or groups, totals. Inside it stand the record's
 * card (`ng-template [recordCard]`) and further header buttons.
 */
@Component({
  selector: 'record-list',
  imports: [IconComponent, PageHeaderComponent, RecordListBarComponent, RecordListBodyComponent, TranslatePipe],
  template: `
    @let list = page().list;
    <app-page-header [title]="heading() | translate" [start]="page().isScoped ? 'back' : start()">
      <ng-content />
      @if (page().canAdd()) {
        <button
          type="button"
          class="icon-button act"
          [attr.aria-label]="'COMUN_ADD' | translate"
          (click)="page().addRecord()"
        >
          <app-icon [name]="list.table.addIcon ?? 'add-circle-outline'" />
        </button>
      }
      <record-list-bar below [list]="list" />
    </app-page-header>
    <record-list-body [list]="list" [card]="card()" />
  `,
  styles: ':host { display: contents; }',
})
export class RecordListComponent<T extends RecordRow> {
  readonly page = input.required<RecordListPage<T>>();
  /** A translation key. */
  readonly heading = input.required<TextKey>();
  /** A list that was opened for something has the way back to it. */
  readonly start = input<'menu' | 'back'>('back');

  protected readonly card = contentChild.required<RecordCardDirective<T>>(RecordCardDirective);
}
