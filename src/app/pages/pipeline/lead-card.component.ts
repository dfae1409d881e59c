import { Component, input, output } from '@angular/core';
import type { LeadRow } from '@data/erp/pipeline.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';

/** A lead or an opportunity in a list. */
@Component({
  selector: 'lead-card',
  imports: [AmountPipe, CardButtonComponent, CardFactComponent, DateMultiFormatPipe, IconComponent],
  templateUrl: './lead-card.component.html',
  styleUrl: '../../../theme/erp/page-list.css',
})
export class LeadCardComponent {
  readonly lead = input.required<LeadRow>();
  readonly view = output();
  readonly edit = output();
}
