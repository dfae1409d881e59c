/*
 * Draws the frame around a directory list and creates the page's own card component inside it. The
 * page that is handed in owns the list and its choices; this component derives what it shows from
 * them and sends changes back through choose(), so it stores no choice itself. Cards take their
 * records from the list, and a click on one goes back to the list by id.
 */
import {
  Component,
  computed,
  input,
  inputBinding,
  type OnInit,
  outputBinding,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { HeaderButtonsComponent } from '@ui/basics/header/header-buttons.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { ListToolbarComponent } from '@ui/lists/list-toolbar/list-toolbar.component';
import type { FilterbyOption } from '@ui/lists/list-toolbar/options';
import { PulledDirective } from '@ui/lists/refresher/pulled.directive';
import { SearchBoxComponent } from '@ui/lists/search-box/search-box.component';
import { CardPagesComponent } from '@ui/social/cards/frame/card-pages.component';
import { PublishButtonComponent } from '../publish-button.component';
import type { DirectoryListPage } from './directory-list.page';

/**
 * Both domains are empty because neither entry is used as a condition here: chooseFollowed() looks
 * at the value alone.
 */
const ALL: FilterbyOption = { value: 1, name: 'COMUN_ALL', domain: [] };
const FOLLOWED: FilterbyOption = { value: 2, name: 'CRM_FOLLOWEDBYME', domain: [] };

/** The frame of a directory list: header, search, toolbar, publish button and next page, around its card list. */
@Component({
  selector: 'directory-list',
  imports: [
    CardPagesComponent,
    HeaderButtonsComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    ListToolbarComponent,
    PageHeaderComponent,
    PublishButtonComponent,
    PulledDirective,
    SearchBoxComponent,
    TranslatePipe,
  ],
  templateUrl: './directory-list.component.html',
  styles: `
    :host {
      display: contents;
    }
    publish-button {
      padding-top: var(--vq-space-3);
    }
    card-pages {
      --ahead: 1600px;
    }
  `,
})
export class DirectoryListComponent<T extends { id: number }> implements OnInit {
  readonly page = input.required<DirectoryListPage<T>>();
  readonly start = input<'menu' | 'plain-menu'>('menu');

  private readonly cardsPlace = viewChild.required('cards', { read: ViewContainerRef });
  protected readonly list = computed(() => this.page().list);
  /** The partner search takes one order and knows whom the user follows; the others take conditions. */
  protected readonly conditions = computed(() => {
    // The presence of `read` tells the two kinds of table apart and narrows the type. A table
    // without it gives undefined.
    const { table } = this.list();
    return 'read' in table ? table : undefined;
  });
  protected readonly followFilters = [ALL, FOLLOWED];
  /**
   * Derived from the list's choices, so that a choice the page restores on opening shows here too.
   * An unset `followed` counts as ALL.
   */
  protected readonly followFilter = computed(() => (this.list().choices().followed ? FOLLOWED : ALL));

  /**
   * The required input can't be read before this hook. The `cards` anchor must exist by now as
   * well, so it has to stand outside any conditional block of the template.
   */
  ngOnInit(): void {
    const page = this.page();
    const { list } = page;
    // The signals are passed uncalled: the bindings read them at each change detection, so the
    // cards follow later reads. The page is read just once, and another one given later would not
    // replace the cards.
    this.cardsPlace().createComponent(page.cards, {
      bindings: [
        inputBinding('itemsList', list.records),
        inputBinding('hasLoadList', list.isEmpty),
        inputBinding('showLoading', list.isAwaited),
        outputBinding<T>('itemClicked', ({ id }) => list.touch(id)),
      ],
    });
  }

  protected chooseFollowed(filter: FilterbyOption): void {
    this.page().choose({ followed: filter.value === FOLLOWED.value });
  }
}
