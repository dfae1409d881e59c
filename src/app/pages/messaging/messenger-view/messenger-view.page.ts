/*
 * Shows one conversation and sends what is written in it. The messages and the draft belong to the
 * conversation object got from `ConversationsService`, while the page itself holds the channel's
 * record, which is handed over on opening or looked up by the id in the address. Messages load
 * only once that record is there. News and retries come through `followNews`, which either updates
 * the messages or starts the lookup again. The text box and the emoji picker take turns: focus in
 * the box closes the picker.
 */
import { Component, computed, effect, type ElementRef, inject, signal, untracked, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { asBack } from '@core/navigation/directions';
import { injectIsShown, onShowing } from '@core/navigation/page-life';
import { UsersService } from '@core/session/users.service';
import { isComposing } from '@core/tools/input-method';
import { allChannels } from '@data/messaging/chat-list';
import { ConversationsService } from '@data/messaging/conversations.service';
import { MessagingDataService } from '@data/messaging/messaging-data.service';
import type { Channel } from '@data/messaging/messaging.models';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { EmojiPickerComponent } from '../emoji-picker/emoji-picker.component';
import { FaceComponent } from '../face.component';
import { followNews } from '../follow-news';
import { BubblesComponent } from './bubbles.component';

/** One conversation, a direct chat or a channel, with the bar to write in it. */
@Component({
  selector: 'app-messenger-view',
  imports: [
    BubblesComponent,
    EmojiPickerComponent,
    FaceComponent,
    FormsModule,
    IconComponent,
    InfoBoxComponent,
    IonContent,
    IonFooter,
    PageHeaderComponent,
    ReadFailureComponent,
    TranslatePipe,
  ],
  templateUrl: './messenger-view.page.html',
  styleUrl: './messenger-view.page.css',
})
export class MessengerViewPage {
  private readonly router = inject(Router);
  private readonly users = inject(UsersService);
  private readonly server = inject(MessagingDataService);
  private readonly sheets = inject(SheetService);

  /**
   * The id is fixed for the life of the page. Text that isn't a number becomes NaN, which equals
   * no channel's id, so the lookup finds nothing and leads to the list.
   */
  private readonly id = Number(inject(ActivatedRoute).snapshot.paramMap.get('id'));
  private readonly isShown = injectIsShown();
  protected readonly chat = inject(ConversationsService).open(this.id);
  protected readonly new_message = this.chat.draft;
  protected readonly data = signal<Channel | undefined>(undefined);
  /**
   * The failure is wrapped in an object so that even a rejection without a value counts as one.
   */
  protected readonly lookupFailed = signal<{ failure: unknown } | undefined>(undefined);
  protected readonly showEmojiPicker = signal(false);

  protected readonly isChat = computed(() => this.data()?.channel_type === 'chat');
  /**
   * Only a direct chat has a partner here; for a channel this stays undefined and the title falls
   * back to the channel's own name.
   */
  protected readonly partner = computed(() => (this.isChat() ? this.data()?.direct_partner?.[0] : undefined));
  protected readonly title = computed(() => (this.partner() ?? this.data())?.name);
  private readonly messages = viewChild<ElementRef<HTMLElement>>('messages');
  private readonly box = viewChild.required<ElementRef<HTMLTextAreaElement>>('box');

  constructor() {
    onShowing((opened) => void this.init(opened?.['data'] as Channel | undefined));
    // Without a record there are no messages to update yet, so news starts `init` again. The
    // second function makes the timed retry read after a failed lookup or a failed reading of the
    // chat.
    followNews(
      () => (this.data() ? this.chat.updateMsg() : this.init()),
      () => !!(this.lookupFailed() ?? this.chat.failed()),
    );
    // Going through a computed number lets the effect run only when the count changes. A message
    // replaced by another, 12 before and 12 after, doesn't move the reader.
    const count = computed(() => this.chat.dataMsgs().length);
    effect(() => {
      count();
      // `scrollToBottom` reads the `messages` query, which would otherwise become a second trigger
      // of the effect.
      untracked(() => this.scrollToBottom());
    });
  }

  ionViewDidEnter(): void {
    if (!this.showEmojiPicker()) this.focus();
  }

  ionViewWillLeave(): void {
    // Covers messages that came in while the chat was open. Nothing is sent if the chat was never
    // loaded, or if the page is left because the user has logged out.
    if (this.chat.isLoaded() && this.users.isLogin()) this.markSeen();
  }

  /**
   * A record for another id is ignored, and one that is already held spares the lookup. The last
   * check is needed because the lookup can end without a record, after a failure or on the way to
   * the list.
   */
  protected async init(handed?: Channel): Promise<void> {
    if (handed?.id === this.id) this.data.set(handed);
    if (!this.data()) await this.lookUp();
    if (this.data()) this.loadFirstMsg();
  }

  protected onKey(key: KeyboardEvent): void {
    // An Enter that confirms a word in an input method must not send the message.
    if (key.key !== 'Enter' || isComposing(key)) return;
    key.preventDefault();
    this.sendChat();
  }

  protected sendChat(): void {
    if (!this.new_message()) return;
    // The text is passed on before the draft is cleared, and the sending isn't awaited, so the box
    // is free for the next message at once.
    void this.chat.send(this.new_message());
    this.new_message.set('');
    // The next letter may come before the next drawing.
    this.box().nativeElement.value = '';
    if (!this.showEmojiPicker()) this.focus();
  }

  protected switchEmojiPicker(): void {
    this.showEmojiPicker.update((isOpen) => !isOpen);
    // Only closing gives the focus back to the text. On opening, the picker takes it for its own
    // first button.
    if (!this.showEmojiPicker()) this.focus();
    this.scrollToBottom();
  }

  protected onFocus(): void {
    this.showEmojiPicker.set(false);
    this.scrollToBottom();
  }

  protected async onClick_AddMembers(): Promise<void> {
    const dialog = () => import('../channel-members/channel-add-members.page').then((m) => m.ChannelAddMembersPage);
    const result = await this.sheets.open<{ refresh: boolean }>(dialog, { data: this.data() });
    // The result is undefined when the sheet closes without one. Only an invitation asks for a
    // refresh.
    if (result?.refresh) this.loadFirstMsg();
  }

  /** An address alone names the channel only by its id; one that isn't the user's leads to the list. */
  private async lookUp(): Promise<void> {
    try {
      const channel = allChannels(await this.server.channels()).find(({ id }) => id === this.id);
      this.lookupFailed.set(undefined);
      // The user may have left during the request. Going on would navigate away from the page they
      // are on now; the lookup is made again when this one is next shown.
      if (!this.isShown()) return;
      if (channel) this.data.set(channel);
      else await this.router.navigateByUrl('/app/chat', { ...asBack, replaceUrl: true });
    } catch (failure) {
      // The failure is kept and not thrown, so that the page can show it and the retry can see it.
      this.lookupFailed.set({ failure });
    }
  }

  private loadFirstMsg(): void {
    this.markSeen();
    void this.chat.loadFirstMsg();
  }

  /**
   * A failure is only logged, as reading and writing can go on without it.
   */
  private markSeen(): void {
    this.server.markSeen(this.id).catch((error) => console.error(error));
  }

  private focus(): void {
    this.box().nativeElement.focus({ preventScroll: true });
  }

  /** The list is reversed: it begins at its end. */
  private scrollToBottom(): void {
    this.messages()?.nativeElement.scrollTo(0, 0);
  }
}
