/*
 * Sends the search text to the server and keeps the answer, grouped by category, in signals for
 * the template. Each search and each reset takes a new turn from `searches`, and an answer or a
 * failure counts only while its turn is still the newest. `state` and `datas` have to be read
 * together: idle without `datas` is a fresh screen, idle with an empty list is a search that found
 * nothing.
 */
import { Component, computed, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe } from '@core/i18n/translate';
import { NavigatorService } from '@core/navigation/navigator.service';
import { injectIsShown, keepAsLeft, onShowing } from '@core/navigation/page-life';
import { OdooProvider } from '@core/server/odoo.provider';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { Newest } from '@core/tools/newest';
import { ClickToolService } from '@data/links/click-tool.service';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SearchBoxComponent } from '@ui/lists/search-box/search-box.component';

interface SearchResult {
  /**
   * The server can send `false` in place of a value, so `onClick_Custom` opens a result only when
   * it has both an id and an address.
   */
  id: number | false;
  display_name: string | false;
  website_url: string | false;
}

interface SearchCategory {
  name: string;
  url: string;
  image_path: string;
  items: SearchResult[];
}

/** The website's own category: no screen shows it. */
const WEBSITE_ONLY = '/experiences';

/** Searches everything that the network lists, and leads to what it finds. */
@Component({
  selector: 'app-search',
  imports: [
    IconComponent,
    InfoBoxComponent,
    InsteadDirective,
    IonContent,
    PageHeaderComponent,
    ReadFailureComponent,
    SearchBoxComponent,
    TranslatePipe,
  ],
  templateUrl: './search.page.html',
  styleUrl: './search.page.css',
})
export class SearchPage {
  private readonly odoo = inject(OdooProvider);
  private readonly settings = inject(LocalConfigProvider);
  private readonly loading = inject(LoadingService);
  private readonly links = inject(ClickToolService);
  private readonly navigator = inject(NavigatorService);
  private readonly searches = new Newest();

  private readonly box = viewChild.required(SearchBoxComponent);
  private readonly content = viewChild.required(IonContent);

  protected readonly searchText = signal('');
  /** Undefined until a search has succeeded. */
  protected readonly datas = signal<readonly SearchCategory[] | undefined>(undefined);
  /**
   * Sums up the result in one text: three items in "Groups" and one in "Products" give "Groups: 3,
   * Products: 1". Before a search has succeeded it is undefined, not an empty text.
   */
  protected readonly found = computed(() =>
    this.datas()
      ?.map(({ name, items }) => `${name}: ${items.length}`)
      .join(', '),
  );
  protected readonly state = signal<'idle' | 'searching' | 'failed'>('idle');
  protected readonly failure = signal<unknown>(undefined);
  private readonly isShown = injectIsShown();

  constructor() {
    // An answer after the page's end is nobody's.
    inject(DestroyRef).onDestroy(() => this.searches.start());
    const left = keepAsLeft('search', () => this.searchText());
    // What was left behind goes before the opener's text. `??` passes on only null and undefined,
    // so an empty text left behind still wins, and `init` then starts no search.
    onShowing((opened) => opened && this.init(left() ?? opened['search']));
  }

  /** Each look begins without results, but not one aside at another app. */
  ionViewDidLeave(): void {
    this.forget();
  }

  ionViewDidEnter(): void {
    // An empty list is truthy, so a search that found nothing doesn't pull the focus back into the
    // box.
    if (this.state() === 'idle' && !this.datas()) this.box().focus();
  }

  protected doSearch(): void {
    if (this.searchText()) void this.getListDatas();
  }

  protected onClick_Custom({ id, website_url }: SearchResult): void {
    if (id && website_url) this.links.openServerLink(website_url);
  }

  protected onClick_Back(): void {
    this.navigator.onClick_BeforePage();
  }

  protected getImg(path: string): string {
    return this.settings.getServer() + path;
  }

  /** The opener may bring a text. */
  private init(search: unknown): void {
    // Comes before the check of the text, so that an opening without one also drops old results
    // and any search under way.
    this.forget();
    if (typeof search !== 'string' || !search) return;
    this.searchText.set(search);
    this.doSearch();
  }

  private forget(): void {
    // The returned check isn't needed here: starting a turn is enough to make an answer that is
    // still on its way count as old.
    this.searches.start();
    this.datas.set(undefined);
    this.state.set('idle');
    this.box().forget();
  }

  /** What is shown stays until the newest search has an answer. */
  private async getListDatas(): Promise<void> {
    const isNewest = this.searches.start();
    this.state.set('searching');
    try {
      const found = await this.find(this.searchText());
      // If search B starts while A is under way, A's late answer ends here. It must not touch
      // `state` either, which by then says `searching` for B.
      if (!isNewest()) return;
      this.datas.set(found.filter(({ url }) => url !== WEBSITE_ONLY));
      this.state.set('idle');
      void this.content().scrollToTop();
    } catch (failure) {
      // A failure that is out of date is dropped like an old answer, so it can't put an error over
      // a newer search.
      if (!isNewest()) return;
      this.failure.set(failure);
      this.state.set('failed');
      this.box().forget();
      // The state is set to `failed` in any case, but the dialog service is called only while the
      // page is shown, so the error doesn't appear over another screen.
      if (this.isShown()) this.loading.showError(failure);
    }
  }

  private async find(search: string): Promise<SearchCategory[]> {
    const path = '/website_search/search_box';
    // Turns `false` into an empty list, so that the caller can filter it and the search counts as
    // succeeded.
    return (await this.odoo.sendRequest<SearchCategory[] | false>(path, { app: true, search })) || [];
  }
}
