import { Directive, inject, input, TemplateRef } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import type { RecordRow } from '@core/server/types';
import type { SumRow } from '@ui/basics/sums/sums.component';
import type { ViewTable } from './view-table';

interface TabContext<T> {
  /** The record: `let-project`. */
  $implicit: T;
}

/** One tab of a record's view; bound to the view's table, it knows the record's type. */
@Directive({ selector: 'ng-template[recordTab]' })
export class RecordTabDirective<T extends RecordRow> {
  readonly template = inject<TemplateRef<TabContext<T>>>(TemplateRef);

  readonly recordTab = input.required<ViewTable<T>>();
  /** A translation key, which also tells the tabs apart. */
  readonly label = input<TextKey>('COMUN_INFO');
  /** The bar in the foot while this tab is shown. */
  readonly totals = input<(record: T) => readonly SumRow[]>();

  static ngTemplateContextGuard<T extends RecordRow>(
    _tab: RecordTabDirective<T>,
    _context: unknown,
  ): _context is TabContext<T> {
    return true;
  }
}
