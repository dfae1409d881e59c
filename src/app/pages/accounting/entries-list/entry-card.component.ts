/*
 * Draws one journal entry as a card from its input and reports a tap through its output. It
 * neither navigates nor reads from the server; the list that holds it decides what opening means.
 */
import { Component, input, output } from '@angular/core';
import type { JournalEntryRow } from '@data/accounting/entries.models';
import { entriesStatus, entriesTone } from '@data/accounting/labels';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { CardAmountComponent } from '@ui/records/card/card-amount.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A journal entry in a list. */
@Component({
  selector: 'entry-card',
  imports: [
    CardAmountComponent,
    CardButtonComponent,
    CardFactComponent,
    DateMultiFormatPipe,
    LabelPipe,
    RecordCardComponent,
  ],
  templateUrl: './entry-card.component.html',
})
export class EntryCardComponent {
  readonly entry = input.required<JournalEntryRow>();
  /**
   * Carries no value: the list's template already has the entry at hand and takes the id from
   * there.
   */
  readonly view = output();

  /**
   * A template reaches members of its class, not imports, so the function is held here.
   */
  protected readonly entriesStatus = entriesStatus;
  protected readonly tone = entriesTone;
}
