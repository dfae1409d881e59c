import { Component, input, output } from '@angular/core';
import { entriesTone } from '@data/accounting/labels';
import type { JournalEntryRow } from '@data/accounting/entries.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { EntriesStatusPipe } from '../entries-status.pipe';

/** A journal entry in a list. */
@Component({
  selector: 'entry-card',
  imports: [AmountPipe, CardButtonComponent, CardFactComponent, DateMultiFormatPipe, EntriesStatusPipe, IconComponent],
  templateUrl: './entry-card.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class EntryCardComponent {
  readonly entry = input.required<JournalEntryRow>();
  readonly view = output();

  protected readonly tone = entriesTone;
}
