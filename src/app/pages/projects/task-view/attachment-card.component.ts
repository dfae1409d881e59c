import { Component, input, output } from '@angular/core';
import type { Attachment } from '@data/projects/projects.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';

/** A file on a task. */
@Component({
  selector: 'attachment-card',
  imports: [CardButtonComponent, CardFactComponent, DateMultiFormatPipe],
  template: `
    @let file = this.file();
    <article class="quor-card">
      <h2 class="row-item-title">{{ file.name }}</h2>
      <div class="itemB2">
        <p class="row-item-sub">{{ file.create_uid ? file.create_uid[1] : '&nbsp;' }}</p>
        @if (file.create_date) {
          <card-fact icon="calendar-outline" colour="2">{{ file.create_date | dateMultiFormat: 'DD/MM/YY' }}</card-fact>
        }
      </div>
      <div class="itemButtons">
        <card-button kind="download" (pressed)="download.emit()" />
        <card-button kind="remove" (pressed)="remove.emit()" />
      </div>
    </article>
  `,
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class AttachmentCardComponent {
  readonly file = input.required<Attachment>();
  readonly download = output();
  readonly remove = output();
}
