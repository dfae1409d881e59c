import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { entriesTone } from '@data/accounting/labels';
import type { JournalEntryRow } from '@data/accounting/entries.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { EntriesStatusPipe } from '../entries-status.pipe';

/** A journal entry in a list. */
@Component({
  selector: 'entry-card',
  imports: [AmountPipe, DateMultiFormatPipe, EntriesStatusPipe, IconComponent, TranslatePipe],
  templateUrl: './entry-card.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class EntryCardComponent {
  readonly entry = input.required<JournalEntryRow>();
  readonly view = output();

  protected readonly tone = entriesTone;
}
