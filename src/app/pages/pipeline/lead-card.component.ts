/*
 * Shows one record of the pipeline and reports the wish to view or edit it, without opening
 * anything itself.
 */
import { Component, input, output } from '@angular/core';
import type { LeadRow } from '@data/erp/pipeline.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { CardAmountComponent } from '@ui/records/card/card-amount.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A lead or an opportunity in a list. */
@Component({
  selector: 'lead-card',
  imports: [CardAmountComponent, CardButtonComponent, CardFactComponent, DateMultiFormatPipe, RecordCardComponent],
  templateUrl: './lead-card.component.html',
})
export class LeadCardComponent {
  readonly lead = input.required<LeadRow>();
  /**
   * Carries no id, and neither does edit: the surrounding list binds its own record, as in
   * openRecord(lead.id), so the card knows no routes.
   */
  readonly view = output();
  readonly edit = output();
}
