import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChildren, input, signal } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import type { RecordRow } from '@core/server/types';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { MailMessageAddComponent } from '../mail-message/mail-message-add.component';
import { MailMessageListComponent } from '../mail-message/mail-message-list.component';
import type { ThreadRecord } from '../mail-message/message-wizard';
import { RecordTabDirective } from './record-tab.directive';
import type { RecordViewPage } from './record-view.page';
import { ViewPagerComponent } from './view-pager.component';
import { ViewToolbarComponent } from './view-toolbar.component';

const MESSAGES = 'MESSENGE_MAIL_TITLE';

/**
 * The frame of a record's view: header with name, state and tabs, the chosen tab, actions and pager. Inside it stand
 * the tabs (`ng-template [recordTab]`).
 */
@Component({
  selector: 'record-view',
  imports: [
    IconComponent,
    InfoBoxComponent,
    IonContent,
    IonFooter,
    MailMessageAddComponent,
    MailMessageListComponent,
    NgTemplateOutlet,
    PageHeaderComponent,
    TranslatePipe,
    ViewPagerComponent,
    ViewToolbarComponent,
  ],
  templateUrl: './record-view.component.html',
  styleUrls: ['../../../../theme/erp/page-view.css', './record-view.component.css'],
})
export class RecordViewComponent<T extends RecordRow & { name?: string }> {
  readonly page = input.required<RecordViewPage<T>>();
  /** A translation key. */
  readonly heading = input.required<string>();

  private readonly tabs = contentChildren<RecordTabDirective<T>>(RecordTabDirective);

  protected readonly view = computed(() => this.page().view);
  protected readonly table = computed(() => this.page().settings);
  protected readonly labels = computed(() => [
    ...this.tabs().map((tab) => tab.label()),
    ...(this.table().hasMessages ? [MESSAGES] : []),
  ]);
  private readonly picked = signal<string | undefined>(undefined);
  protected readonly label = computed(() => this.picked() ?? this.labels()[0]);
  protected readonly tab = computed(() => this.tabs().find((tab) => tab.label() === this.label()));
  protected readonly thread = computed(() =>
    this.label() === MESSAGES ? (this.view().data() as ThreadRecord | undefined) : undefined,
  );

  protected choose(label: string): void {
    this.picked.set(label);
  }
}
