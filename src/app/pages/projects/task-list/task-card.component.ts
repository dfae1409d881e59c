/*
 * Draws one task of a list and reports taps on it. The card opens nothing itself: `view` and
 * `edit` carry no value, and the list that placed the card already knows which task it belongs to.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { TaskRow } from '@data/projects/projects.models';
import { taskTone } from '@data/projects/task-workflow';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A task in a list. */
@Component({
  selector: 'task-card',
  imports: [CardButtonComponent, CardFactComponent, DateMultiFormatPipe, RecordCardComponent, TranslatePipe],
  templateUrl: './task-card.component.html',
  styleUrl: './task-card.component.css',
})
export class TaskCardComponent {
  readonly task = input.required<TaskRow>();
  /** Cards in groups don't count the attachments. */
  readonly grouped = input(false);
  readonly view = output();
  readonly edit = output();

  /**
   * A template reaches only members of its class, so the imported function is kept here as a
   * field.
   */
  protected readonly taskTone = taskTone;
}
