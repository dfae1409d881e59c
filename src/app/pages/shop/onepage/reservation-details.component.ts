/*
 * Shows the figures of a reservation: a list of sums, and below it a table with one row per room
 * if there are rooms. Everything derives from the order input through computed signals, so a new
 * order redraws both parts. The stay comes from the first order line, while the untaxed amount
 * belongs to the order as a whole.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { PaymentLine, PaymentOrder } from '@data/shop/onepage-data.service';
import { dateMultiFormat } from '@ui/basics/filters/date-multi-format.pipe';
import { type SumRow, SumsComponent } from '@ui/basics/sums/sums.component';

/**
 * Hands an absent date (undefined, false or empty) on as it is, so that the formatter never gets
 * one.
 */
const day = (date?: string | false) => date && dateMultiFormat(date, 'DD/MM/YYYY');
/**
 * Turns 0 and undefined into false and other numbers into text: 2 becomes '2', while 0 children
 * give false, not '0'.
 */
const count = (figure?: number) => !!figure && String(figure);

/** The stay that an order's first line reserves: days, people and rooms, as far as it has any. */
@Component({
  selector: 'reservation-details',
  imports: [SumsComponent, TranslatePipe],
  template: `
    <app-sums class="large" [colon]="false" [rows]="rows()" />
    @if (rooms().length) {
      <table>
        <caption>
          {{
            'ONEPAGE_PAYMENT_LABEL_DISTRIBUTION' | translate
          }}:
        </caption>
        <tr>
          <th scope="col">{{ 'CONTACT_OFFER_LABEL_HAB' | translate }}</th>
          <th scope="col">{{ 'CONTACT_OFFER_LABEL_ADULTS' | translate }}</th>
          <th scope="col">{{ 'CONTACT_OFFER_LABEL_CHILD_TOP' | translate }}</th>
          <th scope="col">{{ 'CONTACT_OFFER_LABEL_BABIES_TOP' | translate }}</th>
        </tr>
        @for (room of rooms(); track $index) {
          <tr>
            <td>{{ room.name || '' }}</td>
            <td>{{ room.adults }}</td>
            <td>{{ room.children }}</td>
            <td>{{ room.babies }}</td>
          </tr>
        }
      </table>
    }
  `,
  styleUrl: './reservation-details.component.css',
})
export class ReservationDetailsComponent {
  readonly order = input.required<PaymentOrder>();

  /**
   * An order without lines gives an empty object, so the readers below find undefined fields
   * instead of failing.
   */
  private readonly stay = computed((): Partial<PaymentLine> => this.order().website_order_line?.[0] ?? {});
  /**
   * The || also turns a false into an empty list, which keeps the length test and the loop in the
   * template valid.
   */
  protected readonly rooms = computed(() => this.stay().reservation_accommodation_ids || []);
  protected readonly rows = computed((): SumRow[] => {
    const stay = this.stay();
    return [
      ['SALE_VIEW_LABEL_ORDENLINE_SUBTOTAL', this.order().amount_untaxed],
      ['CONTACT_OFFER_LABEL_CHECKIN', day(stay.req_date)],
      ['CONTACT_OFFER_LABEL_CHECKOUT', day(stay.end_date)],
      ['ONEPAGE_PAYMENT_LABEL_NUMNIGHT', count(stay.nights)],
      ['CONTACT_OFFER_LABEL_ADULTS', count(stay.adult_count)],
      ['CONTACT_OFFER_LABEL_CHILD_TOP', count(stay.child_count)],
      ['CONTACT_OFFER_LABEL_BABIES_TOP', count(stay.baby_count)],
    ];
  });
}
