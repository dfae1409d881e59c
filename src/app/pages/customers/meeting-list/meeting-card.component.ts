import { Component, computed, input } from '@angular/core';
import type { Meeting } from '@data/erp/clients.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { TrueFalsePipe } from '@ui/basics/filters/true-false.pipe';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A meeting in a list; it leads nowhere. */
@Component({
  selector: 'meeting-card',
  imports: [CardFactComponent, DateMultiFormatPipe, NoFalsePipe, RecordCardComponent, TrueFalsePipe],
  templateUrl: './meeting-card.component.html',
})
export class MeetingCardComponent {
  readonly meeting = input.required<Meeting>();

  /** The server writes the days of an all-day meeting as midnights, which aren't times. */
  protected readonly format = computed(() => (this.meeting().allday ? 'DD/MM/YY' : 'DD/MM/YY HH:mm:ss'));
}
