import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import type { Entry } from '@data/messaging/conversation';
import { dateMultiFormat } from '@ui/basics/filters/date-multi-format.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** One message, with its age or with what keeps it from the others. */
@Component({
  selector: 'app-bubble',
  imports: [IconComponent, TranslatePipe],
  template: `
    <p [textContent]="entry().text"></p>
    @if (entry().state === 'failed') {
      <span class="not-sent"><app-icon name="alert-circle-outline" />{{ 'MESSENGE_MSG_NOT_SENT' | translate }}</span>
    } @else {
      <time aria-live="off">
        @if (entry().state === 'sending') {
          <span role="img" [attr.aria-label]="'MESSENGE_MSG_SENDING' | translate"
            ><app-icon name="time-outline"
          /></span>
        }
        {{ age() }}
      </time>
    }
  `,
  styleUrl: './bubble.component.css',
  host: {
    '[class.own]': 'entry().own',
    '[class.sending]': 'entry().state === "sending"',
    '[class.failed]': 'entry().state === "failed"',
  },
})
export class BubbleComponent {
  private readonly translate = inject(TranslateService);

  readonly entry = input.required<Entry>();
  /** Changes whenever ages are to be told anew. */
  readonly minute = input<number>();

  protected readonly age = computed(() => {
    this.minute();
    this.translate.currentLang();
    // A phone whose clock is slow would tell of messages from the future.
    return dateMultiFormat(new Date(Math.min(this.entry().date, Date.now())), 'fromNow');
  });
}
