import { Component, computed, input, output, type Signal, signal } from '@angular/core';
import type { PagedList } from '@data/paged-list';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { NextPageComponent } from '@ui/lists/next-page/next-page.component';

/** What stands under the card lists inside it: the way to the next page, or why none came. */
@Component({
  selector: 'card-pages',
  imports: [NextPageComponent, ReadFailureComponent],
  template: `
    @let list = this.of();
    @let hasFailed = list.state() === 'failed';
    <ng-content />
    @if (!list.records().length) {
      @if (hasFailed) {
        <app-read-failure [failure]="list.failure()" (retry)="reached.emit()" />
      }
    } @else if (list.hasMore() || list.state() !== 'loaded') {
      <app-next-page
        [held]="list.records()"
        [waits]="isDrawing()"
        [failed]="hasFailed"
        [failure]="list.failure()"
        (reached)="reached.emit()"
      />
    }
  `,
  styles: ':host { display: block; }',
})
export class CardPagesComponent {
  readonly of = input.required<Pick<PagedList<{ id: number }>, 'records' | 'state' | 'hasMore' | 'failure'>>();
  /** The next page is due, or one that failed is asked for again. */
  readonly reached = output();

  private readonly lists = signal<ReadonlySet<Signal<boolean>>>(new Set());
  protected readonly isDrawing = computed(() => [...this.lists()].some((isWhole) => !isWhole()));

  /** Each card list inside tells when it is drawn as a whole. Gives the step by which it leaves. */
  follow(isWhole: Signal<boolean>): () => void {
    this.lists.update((lists) => new Set(lists).add(isWhole));
    return () => this.lists.update((lists) => new Set([...lists].filter((other) => other !== isWhole)));
  }
}
