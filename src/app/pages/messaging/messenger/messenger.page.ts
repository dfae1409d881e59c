/*
 * Runs a page with a tab for chats and a tab for channels, both read from one ChatList. For a
 * logged-in user, init reloads that list whenever the page is shown, and arriving news refresh it
 * in between. Leaving a chat or a channel reports the result and passes through init again.
 * Joining ends in navigation to the channel instead, and creating a channel hands its result to
 * that same joining step. The search lies over this as a state of its own, which closeSearch
 * resets.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { Spoken } from '@core/dialogs/spoken';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import type { ChannelInfo } from '@core/messages/communication.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { onShowing } from '@core/navigation/page-life';
import { Delivery } from '@core/server/delivery';
import { UsersService } from '@core/session/users.service';
import { Rerun } from '@core/tools/rerun';
import { ChatList } from '@data/messaging/chat-list';
import { DirectChatService } from '@data/messaging/direct-chat.service';
import { MessagingDataService } from '@data/messaging/messaging-data.service';
import { type ActiveUser, type Channel, type ChannelCreateResult, chatAddress } from '@data/messaging/messaging.models';
import { IonContent } from '@ionic/angular/ion-content';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { NeedLoginComponent } from '@ui/basics/need-login/need-login.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { TabPanelDirective } from '@ui/basics/tabs/tab-panel.directive';
import { TabRowComponent } from '@ui/basics/tabs/tab-row.component';
import { FaceComponent } from '../face.component';
import { followNews } from '../follow-news';
import { ChannelSearchComponent } from './channel-search.component';
import { ChatRowComponent } from './chat-row.component';

type Tab = 'chat' | 'group';

/** The user's chats under those who are active now, and the channels with the way to further ones. */
@Component({
  selector: 'com-messenger',
  imports: [
    ChannelSearchComponent,
    ChatRowComponent,
    FaceComponent,
    IconComponent,
    InfoBoxComponent,
    IonContent,
    NeedLoginComponent,
    PageHeaderComponent,
    ReadFailureComponent,
    TabPanelDirective,
    TabRowComponent,
    TranslatePipe,
  ],
  templateUrl: './messenger.page.html',
  styleUrls: ['../../../../theme/controls.css', './messenger.page.css'],
})
export class MessengerPage {
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);
  private readonly data = inject(MessagingDataService);
  private readonly directChat = inject(DirectChatService);
  private readonly sheets = inject(SheetService);
  private readonly confirm = inject(ConfirmService);
  private readonly spoken = inject(Spoken);
  private readonly translate = injectTranslate();

  /**
   * Read once, when the page is built. The constructor relies on it, so a login that happens later
   * does not start the loading in this instance.
   */
  protected readonly needLogin = !inject(UsersService).isLogin();
  protected readonly recoveryPosition = { isDirectPage: true, pageName: '/app/chat' };
  protected readonly segments = [
    ['chat', 'MESSENGE_MAIL_TITLE'],
    ['group', 'MESSENGE_USER_CHANNEL'],
  ] as const;

  protected readonly list = new ChatList(this.data);
  protected readonly tabs = signal<Tab>('chat');
  protected readonly showSearch = signal(false);
  /**
   * Looks at the chosen tab alone: with no chats and three channels it is true on 'chat' and false
   * on 'group'.
   */
  protected readonly isEmpty = computed(
    () => !(this.tabs() === 'chat' ? this.list.messenger_datas() : this.list.groups_datas()).length,
  );
  private readonly content = viewChild.required(IonContent);
  private readonly search = viewChild.required(ChannelSearchComponent);
  private readonly runner = injectActionRunner();
  /**
   * One Delivery for the whole life of the page: maySend is asked about it before the dialog
   * opens, and the request to create is wrapped in it. A new one for each click would know nothing
   * of the attempt before.
   */
  private readonly creating = new Delivery();

  constructor() {
    // Without a login neither the reload on showing nor the news are registered, so the page asks
    // the server for nothing by itself.
    if (this.needLogin) return;
    onShowing(() => this.init());
    // In a lively channel, news come faster than a poor line reads the lists.
    const updates = new Rerun(() => this.list.follow());
    followNews(
      () => updates.run(),
      () => !!this.list.failed(),
    );
  }

  protected init(): void {
    void this.list.updateAll();
  }

  protected segmentChanged(tab: Tab): void {
    this.tabs.set(tab);
    this.showSearch.set(false);
    // Both tabs scroll within the same content, so the position of the former tab would otherwise
    // carry over.
    void this.content().scrollToTop();
  }

  protected msgSelected(data: Channel): void {
    void this.router.navigateByUrl(chatAddress(data), { state: { data } });
  }

  protected userSelect({ partner_id }: ActiveUser): void {
    void this.directChat.launchDirectChat(partner_id[0], undefined, { silent: true });
  }

  protected addPartner(): void {
    void this.router.navigateByUrl('/app/chat/communication-messenger-add');
  }

  /**
   * Where direct_partner is undefined, the default leaves partner undefined too, and the leaving
   * is announced without a name.
   */
  protected onClick_ChatLeave({ uuid, direct_partner: [partner] = [] }: ChannelInfo): void {
    // The error handler is the second argument of then: a failed request is logged, with no
    // announcement and no reload. Chats are unpinned by uuid, while channels are left by id.
    this.data.unpin(uuid).then(() => this.isLeft(partner?.name), console.error);
  }

  protected onClick_ChannelLeave({ id, name }: ChannelInfo): void {
    this.data.leave(id).then(() => this.isLeft(name), console.error);
  }

  protected onClick_ShowSearch(): void {
    this.showSearch.set(true);
    void this.content().scrollToTop();
    // Needs the search component in the view already, since a required viewChild throws when it is
    // read without one.
    void this.search().doSearch();
  }

  protected doClearSearch(): void {
    this.closeSearch();
    this.init();
  }

  protected joinChannel(channel: Channel): void {
    // Taken before the request starts, so that the answer is checked against the place where the
    // user joined. Someone who has gone elsewhere meanwhile has joined the channel but is not
    // pulled into it.
    const isStillHere = this.navigator.here();
    this.closeSearch();
    this.data.join(channel.id).then(() => isStillHere() && this.msgSelected(channel), console.error);
  }

  protected onClick_CreateChannel(): void {
    const dialog = () => import('../channel-create/channel-create-modal.page').then((m) => m.ChannelCreateModalPage);
    void this.runner.run({
      // A refusal by maySend ends the expression, so the sheet does not open. Otherwise the
      // sheet's result is what run receives as wanted.
      before: async () => (await this.confirm.maySend(this.creating)) && this.sheets.open(dialog, {}, 'customAlertQr'),
      run: (_, wanted: ChannelCreateResult) => this.creating.of(this.data.create(wanted)),
      leave: (channel: ChannelInfo) => this.joinChannel(channel),
    });
  }

  private isLeft(name?: string): void {
    this.spoken.say(this.translate('MESSENGE_LEFT'), name);
    this.init();
  }

  private closeSearch(): void {
    this.search().reset();
    this.showSearch.set(false);
  }
}
