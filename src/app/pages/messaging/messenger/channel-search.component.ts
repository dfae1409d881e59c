/*
 * Searches for channels to join and reports the user's choice to the parent, which does the
 * joining and creating. Each search takes a ticket from `searches`, and only the newest may change
 * the results and the spinner. `reset` takes a ticket as well, which makes answers still under way
 * outdated before everything is emptied.
 */
import { Component, inject, output, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { Newest } from '@core/tools/newest';
import { MessagingDataService } from '@data/messaging/messaging-data.service';
import type { Channel } from '@data/messaging/messaging.models';
import { SearchBoxComponent } from '@ui/lists/search-box/search-box.component';
import { FaceComponent } from '../face.component';

/** The channels that the user could join, under the way to a new one. */
@Component({
  selector: 'app-channel-search',
  imports: [FaceComponent, SearchBoxComponent, TranslatePipe],
  template: `
    <h2 class="caps">{{ 'MESSENGE_USER_CHANNEL_SEARCH' | translate }}</h2>
    <app-search-box [(text)]="searchText" [busy]="showLoadingGrups()" (find)="doSearch()" (cleared)="cleared.emit()" />
    <button type="button" class="person-row create" (click)="create.emit()">
      <app-face icon="add" />
      {{ 'MESSENGE_CHANNEL_NEW' | translate }}
    </button>
    @for (channel of datasChannelsSearch(); track channel.id) {
      <button type="button" class="person-row" (click)="join.emit(channel)">
        <app-face icon="people-outline" />
        {{ channel.name }}
      </button>
    }
  `,
  styleUrl: '../person-row.css',
  styles: `
    :host(:not([hidden])) {
      display: block;
    }
    h2 {
      padding: var(--vq-space-3) var(--vq-space-4) var(--vq-space-2);
      color: var(--ion-toolbar-color);
      font: var(--vq-label);
      font-weight: 700;
    }
    .create {
      margin-top: var(--vq-space-2);
      color: var(--vq-act);
      font: var(--vq-head);
    }
  `,
})
export class ChannelSearchComponent {
  private readonly data = inject(MessagingDataService);

  readonly join = output<Channel>();
  readonly create = output();
  readonly cleared = output();

  protected readonly searchText = signal('');
  protected readonly datasChannelsSearch = signal<readonly Channel[]>([]);
  protected readonly showLoadingGrups = signal(false);
  private readonly box = viewChild.required(SearchBoxComponent);
  private readonly searches = new Newest();

  /** A failure leaves the channels that are shown. */
  async doSearch(): Promise<void> {
    const isNewest = this.searches.start();
    this.showLoadingGrups.set(true);
    // The catch turns a failure into undefined, which leaves the list alone. An empty array is
    // truthy and so does replace it: nothing found shows no channels.
    const found = await this.data.searchToJoin(this.searchText()).catch((error) => console.error(error));
    // If 'sales' is searched for after 'sa' and the answer for 'sa' comes last, it ends here. The
    // spinner is left too, since it belongs to the newer search.
    if (!isNewest()) return;
    if (found) this.datasChannelsSearch.set(found);
    this.showLoadingGrups.set(false);
  }

  reset(): void {
    // What is still on its way no longer counts.
    this.searches.start();
    this.searchText.set('');
    // The box is told to forget besides the text being cleared, as it keeps some state of its own.
    this.box().forget();
    this.datasChannelsSearch.set([]);
    // A search overtaken by the reset returns before it reaches its own switch, so the spinner has
    // to be stopped here.
    this.showLoadingGrups.set(false);
  }
}
