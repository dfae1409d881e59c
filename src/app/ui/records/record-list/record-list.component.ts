import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChild, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import type { RecordRow } from '@core/server/types';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { GroupSeparatorTitlePipe } from '@ui/basics/filters/group-separator-title.pipe';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ListToolbarComponent } from '@ui/lists/list-toolbar/list-toolbar.component';
import { NextPageComponent } from '@ui/lists/next-page/next-page.component';
import { finishPull } from '@ui/lists/refresher/finish-pull';
import { SearchBoxComponent } from '@ui/lists/search-box/search-box.component';
import { RecordCardDirective } from './record-card.directive';
import type { RecordListPage } from './record-list.page';

/** The browser lays out only the sections near the screen. */
const SECTION = 15;

/**
 * The frame of a record list: header, search, toolbar, rows or groups, totals. Inside it stand the record's card
 * (`ng-template [recordCard]`) and further header buttons.
 */
@Component({
  selector: 'record-list',
  imports: [
    AmountPipe,
    GroupSeparatorTitlePipe,
    IconComponent,
    InfoBoxComponent,
    IonContent,
    IonFooter,
    IonRefresher,
    IonRefresherContent,
    ListToolbarComponent,
    NextPageComponent,
    NgTemplateOutlet,
    PageHeaderComponent,
    SearchBoxComponent,
    TranslatePipe,
  ],
  templateUrl: './record-list.component.html',
  styleUrls: ['../../../../theme/erp/page-list.css', './record-list.component.css'],
})
export class RecordListComponent<T extends RecordRow> {
  readonly page = input.required<RecordListPage<T>>();
  /** A translation key. */
  readonly heading = input.required<string>();
  readonly start = input<'menu' | 'back'>('back');

  protected readonly card = contentChild.required<RecordCardDirective<T>>(RecordCardDirective);
  protected readonly list = computed(() => this.page().list);
  protected readonly table = computed(() => this.page().settings);
  protected readonly isEmpty = computed(() => !this.list().rows().length && !this.list().groups().length);
  protected readonly sections = computed(() => {
    const rows = this.list().rows();
    return Array.from({ length: Math.ceil(rows.length / SECTION) }, (_, i) =>
      rows.slice(i * SECTION, (i + 1) * SECTION),
    );
  });

  protected doRefresh(pull: { target: EventTarget | null }): Promise<void> {
    return finishPull(pull, this.list().refresh());
  }
}
