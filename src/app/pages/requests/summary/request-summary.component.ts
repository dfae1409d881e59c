import { booleanAttribute, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { dayjs } from '@core/tools/dates';
import { networkOrderState, networkOrderTone } from '@data/requests/labels';
import type { NetworkOrder } from '@data/requests/network-orders.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';

/** A request at a glance, on its card in the list and at the top of its own screen. */
@Component({
  selector: 'request-summary',
  imports: [CardFactComponent, DateMultiFormatPipe, IconComponent, LabelPipe, TranslatePipe],
  templateUrl: './request-summary.component.html',
  styleUrls: [
    '../../../../theme/erp/page-list.css',
    '../../../../theme/controls.css',
    './request-summary.component.css',
  ],
})
export class RequestSummaryComponent {
  protected readonly networkOrderState = networkOrderState;
  readonly request = input.required<NetworkOrder>();
  /** Shows all of the description, not just one line of it. */
  readonly whole = input(false, { transform: booleanAttribute });

  protected readonly tone = networkOrderTone;
  protected readonly place = computed(() => {
    const { state_id, country_id } = this.request();
    return [state_id, country_id].flatMap((part) => (part ? [part[1]] : [])).join(', ');
  });
  /** A request holds through the day of its expiry. */
  protected readonly end = computed(() => {
    const day = this.request().expiration_date;
    return day && dayjs(day).endOf('day').toDate();
  });
}
