/*
 * Shows the lines it is given and loads nothing itself; the entry's page reads them and passes
 * them in.
 */
import { Component, input } from '@angular/core';
import type { JournalEntryLine } from '@data/accounting/entries.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { CardFactComponent } from '@ui/records/card/card-fact.component';

/** The lines of a journal entry. */
@Component({
  selector: 'accounting-entries-line-list',
  imports: [AmountPipe, CardFactComponent, DateMultiFormatPipe, NoFalsePipe],
  templateUrl: './entries-line-list.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class EntriesLineListComponent {
  /**
   * Optional, so it is undefined until a parent sets it, and the template has to cope with that as
   * well as with an empty list.
   */
  readonly lines = input<readonly JournalEntryLine[]>();
}
