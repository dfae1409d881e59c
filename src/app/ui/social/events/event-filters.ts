import { Pipe, type PipeTransform } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { amount } from '@ui/basics/filters/amount.pipe';

/** A limit of seats, where zero means that there is none. */
@Pipe({ name: 'eventUnlimited', pure: false })
export class EventUnlimitedPipe implements PipeTransform {
  private readonly translate = injectTranslate();

  transform<T>(seats: T): T | string {
    return seats === 0 || seats === '0' || seats === false
      ? this.translate('EVENT_DIALOG_TICKET_LABEL_UNLIMITED')
      : seats;
  }
}

/** What a ticket costs; a price below zero isn't told. */
@Pipe({ name: 'ticketPrice', pure: false })
export class TicketPricePipe implements PipeTransform {
  private readonly translate = injectTranslate();

  transform(price: number): string {
    if (price === 0) return this.translate('EVENT_FREE_TEXT');
    return price > 0 ? amount(price) : '';
  }
}
