/*
 * Describes the notebooks tab as data: `table` tells the inherited list page which `note.book`
 * records to read and how to order, filter and group them, and which storage keys keep those
 * choices. Two row actions stand beside it, one for the favorite mark and one for deletion. Both
 * are built on the inherited `list` and send their change through the to-do data service. They are
 * made in field initializers, so the base class must have set `list` by then.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import {
  storageKeyObjectFilterNotebook,
  storageKeyObjectGroupNotebook,
  storageKeyObjectOrderNotebook,
} from '@core/settings/keys';
import { TodoDataService } from '@data/todo/todo-data.service';
import { notebookListModel, type NotebookRow } from '@data/todo/todo.models';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';
import { flipping } from '@ui/records/record-list/flipping';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListBarComponent } from '@ui/records/record-list/record-list-bar.component';
import { RecordListBodyComponent } from '@ui/records/record-list/record-list-body.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { TODO } from '../addresses';
import { deletion, FAVORITES_FIRST, MOST_RECENT, orders } from '../todo-list';

/** The notebooks tab. */
@Component({
  selector: 'todo-notebook-list',
  imports: [
    CardButtonComponent,
    CardFactComponent,
    RecordCardComponent,
    RecordCardDirective,
    RecordListBarComponent,
    RecordListBodyComponent,
    TranslatePipe,
  ],
  templateUrl: './notebook-list.component.html',
  styleUrl: '../todo-list.css',
})
export class NotebookListComponent extends RecordListPage<NotebookRow> {
  private readonly todo = inject(TodoDataService);

  protected override readonly table: ListTable<NotebookRow> = {
    model: 'note.book',
    fields: notebookListModel,
    context: () => ({ its_minute: false, params: {} }),
    withoutPager: true,
    orders: orders(FAVORITES_FIRST),
    // A function, so `this.uid` is read when the filters are asked for. For user 7 the condition
    // is `['responsible_id', '=', 7]`.
    filters: () => [[2, 'NOTEBOOKS_MY_NOTEBOOKS', [['responsible_id', '=', this.uid]]]],
    groups: [[2, 'NOTEBOOKS_RESPONSIBLE', 'responsible_id']],
    favorites: () => ['its_favorite', '=', true],
    keepsFavorites: true,
    startsWith: { order: MOST_RECENT },
    keptUnder: {
      filter: storageKeyObjectFilterNotebook,
      grouping: storageKeyObjectGroupNotebook,
      order: storageKeyObjectOrderNotebook,
    },
    // Odoo gives `false` for an empty relation, so the group of notebooks without a responsible is
    // the one that leads; any other value fails the strict comparison.
    leadingGroup: (_term, responsible) => responsible === false,
    viewAddress: TODO.notebookView,
    editAddress: TODO.notebookEdit,
  };

  /**
   * The row's new state goes to the server as `isOn`; the helper gets the field's name, so it must
   * stay the same field that `favorites` filters on.
   */
  protected readonly favorite = flipping<NotebookRow>(this.list, 'its_favorite', (id, isOn) =>
    this.todo.setFavoriteNotebook(id, isOn),
  );
  protected readonly remove = deletion<NotebookRow>(this.list, 'NOTEBOOKS_MSG_DELETE', (id) =>
    this.todo.deleteNotebook(id),
  );
}
