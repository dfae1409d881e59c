/*
 * Shows the minutes of a meeting read-only and offers to duplicate them. `table` tells the
 * inherited view page how to read the record, which badge to derive from its stage and how the
 * copy action runs: a check first, then the request, then a move to the copy's own page. The
 * attendees come as bare ids, so their names are looked up in a second step that depends on the
 * loaded record and has its own loading state in the template.
 */
import { Component, inject } from '@angular/core';
import { Delivery } from '@core/server/delivery';
import type { IdNamePair } from '@core/server/types';
import { TodoDataService } from '@data/todo/todo-data.service';
import { type Review, reviewViewModel } from '@data/todo/todo.models';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { HtmlViewComponent } from '@ui/basics/html-view/html-view.component';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { TODO } from '../addresses';
import { ReviewCountersComponent } from '../review-counters/review-counters.component';

/** The minutes of one meeting, with the way to its tasks. */
@Component({
  selector: 'app-review-view',
  imports: [
    FieldRowComponent,
    HtmlViewComponent,
    LoadedComponent,
    RecordTabDirective,
    RecordViewComponent,
    ReviewCountersComponent,
  ],
  template: `
    <record-view heading="TODO_REVIEW" [page]="this">
      <ng-template [recordTab]="table" let-review>
        <app-field-row label="TODO_REVIEW_MANAGEMENT_GROUP" [value]="review.group_id" />
        <app-field-row label="TODO_REVIEW_ASSISTANCE">
          <app-loaded inline [of]="attendees">
            @for (attendee of attendees.value(); track attendee[0]) {
              <p>{{ attendee[1] }}</p>
            }
          </app-loaded>
        </app-field-row>
        <app-field-row label="TODO_TEMPLATE" [value]="review.template_id" />
        <app-field-row label="TODO_TASKS"><todo-review-counters [review]="review" /></app-field-row>
        <app-field-row label="TODO_REVIEW_DESC"
          ><app-html-view post class="document" [html]="review.memo"
        /></app-field-row>
      </ng-template>
    </record-view>
  `,
})
export class ReviewViewPage extends RecordViewPage<Review> {
  private readonly todo = inject(TodoDataService);
  private readonly confirm = inject(ConfirmService);
  /**
   * One `Delivery` for as long as the page lives: the check before a copy must look at the same
   * object that earlier copies went through, so a new one per click would know nothing of them.
   */
  private readonly copying = new Delivery();

  protected override readonly table: ViewTable<Review> = {
    model: 'note.note',
    read: (id) => this.todo.readReview(id, reviewViewModel),
    // The stage is a pair, so `[3, 'Open']` becomes code 3 with the text "Open"; a review without
    // a stage gives `false` and no badge.
    badge: ({ store_stage_id: stage }) => stage && { code: stage[0], text: stage[1] },
    editAddress: TODO.reviewEdit,
    actions: [
      {
        label: 'COMUN_BTN_DUPLICATE',
        before: () => this.confirm.maySend(this.copying),
        run: ({ id }) => this.copying.of(this.todo.copyReview(id)),
        // `copy` is what `run` resolved to, the id of the new review, not of the one on screen.
        leave: (copy: number) => this.router.navigateByUrl(TODO.reviewView + copy),
      },
    ],
  };

  /** Somebody whom the server doesn't offer any more has attended all the same. */
  protected readonly attendees = this.view.related(async ({ attendees_ids }) => {
    // Without attendees the list of users isn't requested at all.
    const users = new Map(attendees_ids.length ? await this.todo.choices('res.users') : []);
    // Walks the review's ids, not the users, so order and number stay those of the record. With
    // ids 4 and 9 and a name for 4 alone, the second line reads "#9".
    return attendees_ids.map((id): IdNamePair => [id, users.get(id) ?? `#${id}`]);
  });
}
