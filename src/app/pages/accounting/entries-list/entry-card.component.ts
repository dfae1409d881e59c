import { Component, input, output } from '@angular/core';
import { entriesStatus, entriesTone } from '@data/accounting/labels';
import type { JournalEntryRow } from '@data/accounting/entries.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';

/** A journal entry in a list. */
@Component({
  selector: 'entry-card',
  imports: [AmountPipe, CardButtonComponent, CardFactComponent, DateMultiFormatPipe, IconComponent, LabelPipe],
  templateUrl: './entry-card.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class EntryCardComponent {
  readonly entry = input.required<JournalEntryRow>();
  readonly view = output();

  protected readonly entriesStatus = entriesStatus;
  protected readonly tone = entriesTone;
}
