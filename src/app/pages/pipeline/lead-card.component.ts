import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { LeadRow } from '@data/erp/pipeline.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** A lead or an opportunity in a list. */
@Component({
  selector: 'lead-card',
  imports: [AmountPipe, DateMultiFormatPipe, IconComponent, TranslatePipe],
  templateUrl: './lead-card.component.html',
  styleUrl: '../../../theme/erp/page-list.css',
})
export class LeadCardComponent {
  readonly lead = input.required<LeadRow>();
  readonly view = output();
  readonly edit = output();
}
