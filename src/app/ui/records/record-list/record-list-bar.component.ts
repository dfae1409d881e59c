/*
 * Draws the search box and, where the table offers choices, the toolbar of one list. The bar keeps
 * no choice itself: it reads texts, options and totals from the list's signals, and hands each
 * search or choice back to the list, whose changed signals then redraw it. While a search text is
 * set, the counts of the groups are added up for the status line, so groups of 3 and 4 read 7, and
 * a sum of 0 leaves it blank.
 */
import { Component, computed, effect, input, untracked, viewChild } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { RecordRow } from '@core/server/types';
import { ScrollsAlongDirective } from '@ui/basics/header/scrolls-along.directive';
import type { BarChoice } from '@ui/lists/list-toolbar/choice-bar.component';
import { ListToolbarComponent } from '@ui/lists/list-toolbar/list-toolbar.component';
import { SearchBoxComponent } from '@ui/lists/search-box/search-box.component';
import type { RecordList } from './record-list';

/** A list's search and toolbar. */
@Component({
  selector: 'record-list-bar',
  imports: [ListToolbarComponent, SearchBoxComponent, TranslatePipe],
  template: `
    @let list = this.list();
    @let choices = list.choices;
    <p class="unseen" role="status">
      @if (foundInGroups(); as found) {
        {{ 'COMUN_SEARCH' | translate }}: {{ found }}
      }
    </p>
    <app-search-box [text]="choices.searchText()" [busy]="list.isAwaited()" (find)="list.search($event)" />
    @if (hasToolbar()) {
      <list-toolbar
        [ownChoices]="ownChoices()"
        [groupbyList]="choices.groupings()"
        [groupbyValue]="choices.grouping()"
        [filterbyList]="choices.filters()"
        [filterbyValue]="choices.filter()"
        [orderbyList]="choices.orders()"
        [orderbyValue]="choices.order()"
        [showfilterFavorites]="!!list.table.favorites"
        [filterFavorites]="choices.onlyFavorites()"
        [datasTotal]="list.table.withoutPager ? 0 : list.flat.records().length"
        [pagerTotal]="list.flat.total()"
        [counting]="list.isAwaited() && !list.table.withoutPager"
        (ChangeListGroup)="list.choose('grouping', $event)"
        (ChangeListFilter)="list.choose('filter', $event)"
        (ChangeListOrder)="list.choose('order', $event)"
        (ChangeFavorites)="list.changeFavorites($event)"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }
    /* under a header, not in it */
    :host(:not([below])) {
      padding-top: var(--vq-space-2);
      border-bottom: var(--vq-line);
      background: var(--content-bg);
    }
    app-search-box:last-child {
      display: block;
      padding-bottom: var(--vq-space-3);
    }
  `,
  hostDirectives: [ScrollsAlongDirective],
})
export class RecordListBarComponent<T extends RecordRow> {
  readonly list = input.required<RecordList<T>>();
  /** Further buttons of the toolbar. */
  readonly ownChoices = input<readonly BarChoice[]>([]);

  /**
   * The search box stands outside the template's condition, so this query finds it with or without
   * a toolbar.
   */
  private readonly box = viewChild.required(SearchBoxComponent);

  /**
   * What counts is that the table has the entry, not what is in it: an empty `orders` array is
   * truthy and brings the toolbar too.
   */
  protected readonly hasToolbar = computed(() => {
    const { orders, filters, groups, favorites } = this.list().table;
    return !!(orders || filters || groups || favorites);
  });

  /** The toolbar counts only what isn't grouped. */
  protected readonly foundInGroups = computed(
    () =>
      this.list().choices.searchText() &&
      this.list()
        .groups()
        .reduce((sum, group) => sum + group.count(), 0),
  );

  constructor() {
    // An opening with another scope ends the search.
    effect(() => {
      // Reading the search text here makes the effect run again when it changes. A text that is
      // still set ends the run, so typing never clears the box.
      if (this.list().choices.searchText()) return;
      const box = this.box();
      // Untracked, so that signals read inside `forget` don't become triggers of this effect.
      untracked(() => box.forget());
    });
  }
}
