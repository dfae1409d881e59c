/*
 * Lists the server's users part by part, filters them by a search, and opens a direct chat with
 * the one tapped. The search text is kept in a field that the list's reader looks up at each call,
 * so the first part and those that follow while scrolling belong to the same search. Opening the
 * page and searching load the list from its start through one method, which decides how the wait
 * is shown.
 */
import { Component, inject, viewChild } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe } from '@core/i18n/translate';
import { onShowing } from '@core/navigation/page-life';
import { DirectChatService } from '@data/messaging/direct-chat.service';
import { MessagingDataService } from '@data/messaging/messaging-data.service';
import type { Contact } from '@data/messaging/messaging.models';
import { OffsetList } from '@data/offset-list';
import { IonContent } from '@ionic/angular/ion-content';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { NextPageComponent } from '@ui/lists/next-page/next-page.component';
import { SearchBoxComponent } from '@ui/lists/search-box/search-box.component';
import { FaceComponent } from '../face.component';

/** The users of the server, to search and to write to. */
@Component({
  selector: 'app-messenger-add',
  imports: [
    DateMultiFormatPipe,
    FaceComponent,
    InfoBoxComponent,
    IonContent,
    NextPageComponent,
    PageHeaderComponent,
    SearchBoxComponent,
    TranslatePipe,
  ],
  template: `
    <app-page-header [title]="'MESSENGE_USER_CONTACT' | translate">
      <app-search-box below [busy]="list.isAwaited()" (find)="doSearch($event)" />
    </app-page-header>

    <ion-content>
      @for (user of list.records(); track user.id) {
        <button type="button" class="person-row" (click)="userSelect(user)">
          <app-face [image]="user.image" [status]="user.im_status" />
          <span>
            <span class="one-line">{{ user.display_name }}</span>
            <small>{{ user.login_date | dateMultiFormat: 'fromNow' }}</small>
          </span>
        </button>
      }
      @if (list.isEmpty()) {
        <app-info-box iconName="information-circle-outline" [msgText]="'COMUN_LABEL_NODATALIST' | translate" />
      } @else if (list.hasMore()) {
        <app-next-page [held]="list.records()" [failed]="list.failed()" (reached)="list.next()" />
      }
    </ion-content>
  `,
  styleUrls: ['../../../../theme/controls.css', '../person-row.css'],
  styles: 'app-search-box { display: block; padding-bottom: var(--vq-space-2); }',
})
export class MessengerAddPage {
  private readonly data = inject(MessagingDataService);
  private readonly directChat = inject(DirectChatService);
  private readonly loading = inject(LoadingService);

  /** The text that was searched for, not what has been typed since. */
  private searchText = '';
  /**
   * The function reads `searchText` when a part is asked for, not when the list is made. After a
   * search for 'ana', the next parts are asked for with 'ana' too, even if the box already says
   * 'anab'.
   */
  protected readonly list = new OffsetList((...part) => this.data.contacts(this.searchText, ...part));
  private readonly content = viewChild.required(IonContent);

  constructor() {
    // The callback gets a value when the page is opened and none when it is merely shown again.
    // Showing it again reloads without the overlay, and a failure is only logged.
    onShowing((opened) => {
      if (opened) void this.getListDatasUsers();
      else this.list.reload().catch((error) => console.error(error));
    });
  }

  protected doSearch(text: string): void {
    // The text must be set before the list loads, since the reader takes it from the field.
    this.searchText = text;
    // The results begin at the top, where someone who had scrolled far down would not see them.
    void this.content().scrollToTop();
    void this.getListDatasUsers();
  }

  /**
   * The first element of `partner_id` identifies whom to write to. With `replaceUrl` the chat is
   * meant to take this page's place in the history.
   */
  protected userSelect({ partner_id }: Contact): void {
    void this.directChat.launchDirectChat(partner_id[0], undefined, { silent: true, replaceUrl: true });
  }

  /** A search has the spinner of its bar in place of the overlay. */
  private async getListDatasUsers(): Promise<void> {
    // The reading is started once and then awaited in one of two ways: with no search text it runs
    // under the overlay, with 'ana' it is awaited directly and the search box shows that it is
    // busy.
    const reading = this.list.load();
    await (this.searchText ? reading : this.loading.during(reading));
  }
}
