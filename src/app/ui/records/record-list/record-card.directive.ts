import { Directive, inject, input, TemplateRef } from '@angular/core';
import type { RecordRow } from '@core/server/types';
import type { ListTable } from './list-table';

export interface CardContext<T> {
  /** The record: `let-project`. */
  $implicit: T;
  /** Whether the card stands in a group: `let-grouped="grouped"`. */
  grouped: boolean;
}

/** The card that a list draws for each record; bound to the list's table, it knows the record's type. */
@Directive({ selector: 'ng-template[recordCard]' })
export class RecordCardDirective<T extends RecordRow> {
  readonly template = inject<TemplateRef<CardContext<T>>>(TemplateRef);

  readonly recordCard = input.required<ListTable<T>>();

  static ngTemplateContextGuard<T extends RecordRow>(
    _card: RecordCardDirective<T>,
    _context: unknown,
  ): _context is CardContext<T> {
    return true;
  }
}
