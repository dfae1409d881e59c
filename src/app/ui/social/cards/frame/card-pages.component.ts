import { Component, computed, input, type Signal, signal } from '@angular/core';
import type { GrowingList } from '@data/growing-list';
import { NextPageComponent } from '@ui/lists/next-page/next-page.component';

/** What stands under the card lists inside it: the way to the next page, or why none came. */
@Component({
  selector: 'card-pages',
  imports: [NextPageComponent],
  template: `
    @let list = this.of();
    <ng-content />
    @if (list.hasMore()) {
      <app-next-page [held]="list.records()" [waits]="isDrawing()" [failed]="list.failed()" (reached)="list.next()" />
    }
  `,
  styles: ':host { display: block; }',
})
export class CardPagesComponent {
  readonly of = input.required<Pick<GrowingList<{ id: number }>, 'records' | 'hasMore' | 'failed' | 'next'>>();

  private readonly lists = signal<ReadonlySet<Signal<boolean>>>(new Set());
  protected readonly isDrawing = computed(() => [...this.lists()].some((isWhole) => !isWhole()));

  /** Each card list inside tells when it is drawn as a whole. Gives the step by which it leaves. */
  follow(isWhole: Signal<boolean>): () => void {
    this.lists.update((lists) => new Set(lists).add(isWhole));
    return () => this.lists.update((lists) => new Set([...lists].filter((other) => other !== isWhole)));
  }
}
