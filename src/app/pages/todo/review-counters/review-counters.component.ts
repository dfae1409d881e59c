import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { scoped } from '@core/navigation/scope';
import { TodoDataService } from '@data/todo/todo-data.service';
import type { ReviewCounts } from '@data/todo/todo.models';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { CounterComponent } from '@ui/records/record-view/counter.component';
import { TODO } from '../addresses';

/** How many tasks a review has, and how many are pending beside it; each leads to that list. */
@Component({
  selector: 'todo-review-counters',
  imports: [CounterComponent],
  template: `
    <app-counter icon="star-outline" label="TODO_TASKS" [count]="review().agreement_count" (open)="openTasks()">
      <ng-content />
    </app-counter>
    <app-counter
      icon="information-circle-outline"
      label="TODO_REVIEW_PENDINGS"
      [count]="review().pending_agreement_count"
      (open)="openPending()"
    />
  `,
  styles: 'app-counter { flex-wrap: wrap; gap: var(--vq-space-2); }',
})
export class ReviewCountersComponent {
  private readonly router = inject(Router);
  private readonly todo = inject(TodoDataService);
  private readonly runner = injectActionRunner();

  readonly review = input.required<ReviewCounts>();

  protected openTasks(task_pending?: number[]): void {
    void this.router.navigateByUrl(scoped(TODO.tasks, { task_note_id: this.review().id, task_pending }));
  }

  /** The review's own tasks are asked for now, so that one added a moment ago is among them. */
  protected openPending(): void {
    void this.runner.run({
      run: () => this.todo.taskIdsOfReview(this.review().id).catch(() => []),
      leave: (ownIds: number[]) => this.openTasks(ownIds),
    });
  }
}
