import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { Attachment } from '@data/projects/projects.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** A file on a task. */
@Component({
  selector: 'attachment-card',
  imports: [DateMultiFormatPipe, IconComponent, TranslatePipe],
  template: `
    @let file = this.file();
    <article class="quor-card">
      <h2 class="row-item-title">{{ file.name }}</h2>
      <div class="itemB2">
        <p class="row-item-sub">{{ file.create_uid ? file.create_uid[1] : '&nbsp;' }}</p>
        @if (file.create_date) {
          <p class="row-item-content-item">
            <app-icon name="calendar-outline" class="item-color2" />
            {{ file.create_date | dateMultiFormat: 'DD/MM/YY' }}
          </p>
        }
      </div>
      <div class="itemButtons">
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'TASK_ATTACHMENT_DOWNLOAD' | translate"
          (click)="download.emit()"
        >
          <app-icon name="download-outline" />
        </button>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'COMUN_BTN_REMOVE' | translate"
          (click)="remove.emit()"
        >
          <app-icon name="trash-outline" />
        </button>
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
