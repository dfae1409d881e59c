/*
 * Works out what a record's frame shows, as computed signals that all start at the page's view.
 * The tab templates inside the frame and the table together give the row of labels; the label in
 * force is picked from that row, and from it follows either a tab's template or the message
 * thread. Nothing is stored here: the chosen label is kept in the view's `tab` signal, and the
 * record in its `data`.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChildren, input, viewChild } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import type { RecordRow } from '@core/server/types';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { ScrollsAlongDirective } from '@ui/basics/header/scrolls-along.directive';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SumsComponent } from '@ui/basics/sums/sums.component';
import { TabPanelDirective } from '@ui/basics/tabs/tab-panel.directive';
import { TabRowComponent } from '@ui/basics/tabs/tab-row.component';
import { MailMessageAddComponent } from '../mail-message/mail-message-add.component';
import { MailMessageListComponent } from '../mail-message/mail-message-list.component';
import type { ThreadRecord } from '../mail-message/message-wizard';
import { RecordTabDirective } from './record-tab.directive';
import type { RecordViewPage } from './record-view.page';
import { ViewPagerComponent } from './view-pager.component';
import { ViewToolbarComponent } from './view-toolbar.component';

/**
 * Serves both as the tab's text and as its identity, so a `recordTab` with the same label would
 * clash with it.
 */
const MESSAGES: TextKey = 'MESSENGE_MAIL_TITLE';

/**
 * The frame of a record's view: header with name, state and tabs, the chosen tab, actions and pager. Inside it stand
 * the tabs (`ng-template [recordTab]`) and further header buttons.
 */
@Component({
  selector: 'record-view',
  imports: [
    IconComponent,
    InsteadDirective,
    IonContent,
    IonFooter,
    MailMessageAddComponent,
    MailMessageListComponent,
    NgTemplateOutlet,
    PageHeaderComponent,
    ReadFailureComponent,
    ScrollsAlongDirective,
    SumsComponent,
    TabPanelDirective,
    TabRowComponent,
    TranslatePipe,
    ViewPagerComponent,
    ViewToolbarComponent,
  ],
  templateUrl: './record-view.component.html',
  styleUrls: ['../../../../theme/erp/page-view.css', './record-view.component.css'],
})
export class RecordViewComponent<T extends RecordRow> {
  readonly page = input.required<RecordViewPage<T>>();
  /** A translation key. */
  readonly heading = input.required<TextKey>();

  private readonly tabs = contentChildren<RecordTabDirective<T>>(RecordTabDirective);
  protected readonly tabRow = viewChild(TabRowComponent);

  protected readonly view = computed(() => this.page().view);
  /**
   * A table without a title falls back to the record's name; a title that is set but falsy is
   * given as it is, without that fallback. Read it only once a record is there, since
   * `record.name` throws on undefined.
   */
  protected readonly title = computed(() => {
    const record = this.view().data() as T & { name?: string };
    const { title } = this.view().table;
    return title === undefined ? record.name : title && title(record);
  });
  /**
   * Pairs of the same key twice, so that a tab is known by its label. The messages come last, and
   * only for a table that has them.
   */
  protected readonly labels = computed(() => {
    const labels = this.tabs().map((tab) => tab.label());
    return [...labels, ...(this.view().table.hasMessages ? [MESSAGES] : [])].map((label) => [label, label] as const);
  });
  /**
   * The choice counts only while the row has such a tab. With no choice yet, or one that this row
   * lacks, the first label is in force; with an empty row it is undefined.
   */
  protected readonly label = computed(() => {
    const labels = this.labels().map(([label]) => label);
    return labels.find((label) => label === this.view().tab()) ?? labels[0];
  });
  /**
   * Undefined for the messages, which have no template of their own among the tabs; `thread` is
   * set then instead.
   */
  protected readonly tab = computed(() => this.tabs().find((tab) => tab.label() === this.label()));
  /**
   * Also undefined on the messages tab as long as no record has arrived.
   */
  protected readonly thread = computed(() =>
    this.label() === MESSAGES ? (this.view().data() as ThreadRecord | undefined) : undefined,
  );
}
