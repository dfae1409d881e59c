import { Component, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { JournalEntry } from '@data/accounting/models';
import { AmountPipe } from '@ui/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/filters/date-multi-format.pipe';
import { NoFalsePipe } from '@ui/filters/no-false.pipe';
import { IconComponent } from '@ui/icon/icon.component';
import { InfoBoxComponent } from '@ui/info-box/info-box.component';

/** The lines of a journal entry. */
@Component({
  selector: 'accounting-entries-line-list',
  imports: [AmountPipe, DateMultiFormatPipe, IconComponent, InfoBoxComponent, NoFalsePipe, TranslatePipe],
  templateUrl: './entries-line-list.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class EntriesLineListComponent {
  readonly data = input<JournalEntry>();
}
