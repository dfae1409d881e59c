/*
 * Shows a paged list of notices and marks them as read on the server. Loading, reloading and
 * refreshing pass through init, which does nothing without a login, and the pages come from
 * getListData, which waits for marks still on their way. Opening one notice and marking all loaded
 * ones both end in showRead, which updates the rows and sends an event about it. Failures of these
 * steps are caught in told and shown to the user.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { GetImagesTool } from '@core/links/get-images-tool';
import { CommunicationService } from '@core/messages/communication.service';
import { onShowing } from '@core/navigation/page-life';
import type { SearchReadReply } from '@core/server/odoo-rpc.service';
import { UsersService } from '@core/session/users.service';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { ClickToolService } from '@data/links/click-tool.service';
import { MessagingDataService } from '@data/messaging/messaging-data.service';
import type { Notice } from '@data/messaging/messaging.models';
import { OffsetList } from '@data/offset-list';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { HtmlViewComponent, loadCleaner } from '@ui/basics/html-view/html-view.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { NeedLoginComponent } from '@ui/basics/need-login/need-login.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { holdPlace } from '@ui/lists/hold-place';
import { NextPageComponent } from '@ui/lists/next-page/next-page.component';
import { PulledDirective } from '@ui/lists/refresher/pulled.directive';
import { CONFIG_NEED_LOGIN } from '../../../../config';

const PAGE = 25;

/** The user's notices, unread ones first; each opens what it tells of. */
@Component({
  selector: 'app-notification-list',
  imports: [
    DateMultiFormatPipe,
    HtmlViewComponent,
    IconComponent,
    InfoBoxComponent,
    InsteadDirective,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    NeedLoginComponent,
    NextPageComponent,
    PageHeaderComponent,
    PulledDirective,
    TranslatePipe,
  ],
  templateUrl: './notification-list.page.html',
  styleUrls: ['../../../../theme/erp/page-list.css', './notification-list.page.css'],
})
export class NotificationListPage {
  private readonly data = inject(MessagingDataService);
  private readonly users = inject(UsersService);
  private readonly communication = inject(CommunicationService);
  private readonly links = inject(ClickToolService);
  private readonly loading = inject(LoadingService);
  private readonly confirm = inject(ConfirmService);
  private readonly translate = inject(TranslateService);
  private readonly settings = inject(LocalConfigProvider);

  protected readonly recoveryPosition = { isDirectPage: true, pageName: '/app/notifications' };
  protected readonly noPicture = 'assets/imgs/imageerror.svg';
  /**
   * Starts from the configuration and is cleared by init once a user is logged in; nothing here
   * sets it to true again.
   */
  protected readonly needLogin = signal<boolean>(CONFIG_NEED_LOGIN);
  protected readonly list = new OffsetList((...part) => this.getListData(...part), PAGE);
  private readonly content = viewChild.required(IonContent);
  private subtypeId?: number;
  /** Those on their way: each moves a notice down the server's order. */
  private marks: Promise<unknown> = Promise.resolve();

  constructor() {
    void loadCleaner();
    const held = holdPlace('.notice', () => [this.list]);
    // When opened is truthy, the list loads with the place that was held for it, under the loading
    // cover. Otherwise the list that is already there is reloaded without a cover. The index 0
    // belongs to the one list given to holdPlace.
    onShowing((opened) => void this.init(() => (opened ? this.list.load(held()[0]) : this.list.reload()), !!opened));
  }

  refresh(): Promise<void> {
    return this.init(() => this.list.refresh(), false);
  }

  /** What the notice tells of opens at once, without waiting for its mark. */
  protected async itemSelected({ id, url, needaction }: Notice): Promise<void> {
    const marking = this.data.markRead(id);
    // allSettled does not reject, so a failed mark cannot block later reads. The former promise is
    // part of the new one: after opening two notices in a row, a read waits for both marks.
    this.marks = Promise.allSettled([this.marks, marking]);
    if (needaction) this.list.patch(id, {});
    this.links.openServerLink(url);
    // The row loses its needaction only after the server has accepted the mark; a failure skips
    // this step and reaches told.
    const marked = marking.then(() => this.showRead([id]));
    // With '#' as its address the mark runs without the loading cover; for other addresses the
    // cover stays until the mark is through.
    await this.told(url === '#' ? marked : this.loading.during(marked));
  }

  /** Marks the notices that are loaded, not those of later pages. */
  protected async showConfirmUnreadAll(): Promise<void> {
    const question = this.translate.instant('NOTIFICATION_ALERT_UNREAD_MSJ');
    if (!(await this.confirm.ask(question, { heading: 'COMUN_ALERT' }))) return;
    await this.told(this.markAll());
  }

  protected getAutorImgUrl({ author_id }: Notice): string {
    return author_id ? GetImagesTool.getImagePartner48x48(this.settings, author_id[0]) : this.noPicture;
  }

  private told(step: Promise<void>): Promise<void> {
    // Turns a failure into a shown error, so callers can await the step without a try of their
    // own.
    return step.catch((error) => this.loading.showError(error));
  }

  /**
   * The read comes as a function and not as a promise, so that without a login no request has
   * started by the time init returns.
   */
  private async init(read: () => Promise<void>, isCovered = true): Promise<void> {
    if (!this.users.isLogin()) return;
    this.needLogin.set(false);
    await this.told(isCovered ? this.loading.during(read()) : read());
  }

  private async getListData(offset: number, limit: number): Promise<SearchReadReply<Notice>> {
    // Offsets count in the server's order, which a mark changes, so no page is asked for while an
    // earlier mark is still open.
    await this.marks;
    // Looked up once for this page. If the lookup fails, the field stays undefined and the next
    // read tries again.
    this.subtypeId ??= await this.data.noticeSubtype();
    return this.data.notices(this.subtypeId, offset, limit);
  }

  private async markAll(): Promise<void> {
    // Of three rows with needaction true, false and true, the first and the third id are sent.
    const ids = this.list.records().flatMap(({ id, needaction }) => (needaction ? [id] : []));
    await this.data.markRead(ids);
    this.showRead(ids);
    void this.content().scrollToTop();
    // Unread notices come first, so after the marks the order on the server differs from the
    // loaded one and the list has to be read anew.
    await this.init(() => this.list.refresh());
  }

  private showRead(ids: number[]): void {
    for (const id of ids) this.list.patch(id, { needaction: false });
    // Sent once for a call, however many ids it has, and after the rows are patched.
    this.communication.setChatEvents({ event: 'notification:update', update: true });
  }
}
