/*
 * Draws one file of a task with its name, its creator and, if known, the day it was added. It
 * neither downloads nor deletes: both buttons only emit an event, and the page around the card,
 * which knows the file, does the work.
 */
import { Component, input, output } from '@angular/core';
import type { Attachment } from '@data/projects/projects.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A file on a task. */
@Component({
  selector: 'attachment-card',
  imports: [CardButtonComponent, CardFactComponent, DateMultiFormatPipe, RecordCardComponent],
  template: `
    @let file = this.file();
    <record-card still [title]="file.name" [subtitle]="file.create_uid">
      @if (file.create_date) {
        <card-fact icon="calendar-outline" colour="2">{{ file.create_date | dateMultiFormat: 'DD/MM/YY' }}</card-fact>
      }
      <card-button kind="download" (pressed)="download.emit()" />
      <card-button kind="remove" [disabled]="!canRemove()" (pressed)="remove.emit()" />
    </record-card>
  `,
})
export class AttachmentCardComponent {
  readonly file = input.required<Attachment>();
  /**
   * Required, so each place that uses the card has to decide it. When false the remove button is
   * disabled, while the download stays available.
   */
  readonly canRemove = input.required<boolean>();
  readonly download = output();
  readonly remove = output();
}
