/*
 * Takes one event row and reports publishing, viewing and editing through outputs that carry no
 * value, so the parent has to know which row the card stands for.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { TONES } from '@data/code-tone';
import type { EventRow } from '@data/events/events.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** An event in the list of its management. */
@Component({
  selector: 'managed-event-card',
  imports: [CardButtonComponent, CardFactComponent, DateMultiFormatPipe, RecordCardComponent, TranslatePipe],
  templateUrl: './managed-event-card.component.html',
})
export class ManagedEventCardComponent {
  readonly event = input.required<EventRow>();
  readonly canEdit = input(false);
  readonly publish = output();
  readonly view = output();
  readonly edit = output();

  protected readonly publishedTone = TONES.settled;
  protected readonly format = 'MMM DD, YYYY h:mm A';

  /** On a quick line the second tap of a double one would switch back. */
  protected onClick_Publish({ detail }: MouseEvent): void {
    // `detail` is the browser's count of clicks in quick succession: 1 for a first tap, 2 for the
    // second of a double one. A click made with the keyboard has 0 and passes too.
    if (detail < 2) this.publish.emit();
  }
}
