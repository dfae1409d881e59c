/*
 * Describes the reviews tab to the inherited list page: which `note.note` records count as
 * reviews, how they can be searched, ordered, filtered and grouped, and where a row leads.
 * Groupings use Odoo's `field:granularity` form, so `create_date:week` gathers the rows of one
 * week. The chosen filter, grouping and order are kept under the three storage keys. Deletion is
 * built on the inherited `list` and sent through the to-do data service.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import {
  storageKeyObjectFilterReview,
  storageKeyObjectGroupReview,
  storageKeyObjectOrderReview,
} from '@core/settings/keys';
import { TodoDataService } from '@data/todo/todo-data.service';
import { reviewListModel, type ReviewRow } from '@data/todo/todo.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListBarComponent } from '@ui/records/record-list/record-list-bar.component';
import { RecordListBodyComponent } from '@ui/records/record-list/record-list-body.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { TODO } from '../addresses';
import { deletion, MOST_RECENT, myOrder, orders } from '../todo-list';

/** The reviews tab: the minutes of meetings. */
@Component({
  selector: 'todo-review-list',
  imports: [
    CardButtonComponent,
    CardFactComponent,
    DateMultiFormatPipe,
    RecordCardComponent,
    RecordCardDirective,
    RecordListBarComponent,
    RecordListBodyComponent,
    TranslatePipe,
  ],
  templateUrl: './review-list.component.html',
  styleUrl: '../todo-list.css',
})
export class ReviewListComponent extends RecordListPage<ReviewRow> {
  private readonly todo = inject(TodoDataService);

  protected override readonly table: ListTable<ReviewRow> = {
    model: 'note.note',
    fields: reviewListModel,
    // Odoo joins the two conditions with "and". Templates and tasks are kept in `note.note` as
    // well, so the model alone doesn't tell reviews apart: the second condition shuts out the
    // templates, the first whatever isn't marked as minutes.
    domain: () => [
      ['its_minute', '=', true],
      ['its_template', '=', false],
    ],
    // `bin_size` makes Odoo answer with the size of a binary field instead of its content, which
    // keeps the rows light. A `default_` key presets that field on records created under this
    // context.
    context: () => ({ bin_size: true, default_its_minute: true, params: {} }),
    withoutPager: true,
    search: { fields: ['name', 'memo'] },
    orders: [myOrder, ...orders()],
    // Asked for as a function because two filters need `this.uid`. `attendees_ids` holds several
    // users, hence `in`: for user 7 it finds the reviews with 7 among the attendees, whoever owns
    // them.
    filters: () => [
      [2, 'FILTER_ACTIVE', [['open', '=', true]]],
      [3, 'FILTER_ARCHIVE', [['open', '=', false]]],
      [4, 'FILTER_MY_REVIEWS', [['user_id', '=', this.uid]]],
      [5, 'FILTER_SHARED_ME', [['attendees_ids', 'in', this.uid]]],
    ],
    groups: [
      [3, 'GROUP_DAY', 'create_date:day'],
      [4, 'GROUP_WEEK', 'create_date:week'],
      [5, 'GROUP_YEAR', 'create_date:year'],
      [6, 'GROUP_STAGE', 'store_stage_id'],
      [7, 'GROUP_USER', 'user_id'],
      [8, 'GROUP_MANAGEMENT_GROUP', 'group_id'],
      [9, 'GROUP_CREATE_DATE', 'create_date'],
      [10, 'GROUP_WRITE_DATE', 'write_date'],
    ],
    startsWith: { order: MOST_RECENT },
    keptUnder: {
      filter: storageKeyObjectFilterReview,
      grouping: storageKeyObjectGroupReview,
      order: storageKeyObjectOrderReview,
    },
    groupRead: () => ({ context: {} }),
    viewAddress: TODO.reviewView,
    editAddress: TODO.reviewEdit,
  };

  /**
   * The message key is the question put for a deletion, and the callback sends it for the row's
   * id.
   */
  protected readonly remove = deletion<ReviewRow>(this.list, 'TODO_REVIEW_MSG_DELETE', (id) =>
    this.todo.deleteReview(id),
  );
}
