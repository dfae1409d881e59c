/*
 * Draws one row of the chat list and reports taps and leaving to the parent, without changing
 * anything itself. Whether there is a partner decides most of the row: with one it shows the
 * partner's name and picture, without one the channel's name and a group icon. The placeholder for
 * the last message stands until a preview is given.
 */
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { ChannelInfo } from '@core/messages/communication.service';
import type { Preview } from '@data/messaging/chat-list';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { FaceComponent } from '../face.component';
import { SlidingRowComponent } from '../sliding-row.component';

/** A chat or a channel with its last message and what is unread. */
@Component({
  selector: 'app-chat-row',
  imports: [DateMultiFormatPipe, FaceComponent, SlidingRowComponent, TranslatePipe],
  template: `
    @let name = (partner() ?? channel()).name;
    <app-sliding-row [name]="name" [label]="'MESSENGE_USER_LAVEL_LEAVE' | translate" (act)="leave.emit()">
      <button type="button" class="chat-row" [class.new]="unread()" (click)="open.emit()">
        <app-face [partnerId]="partner()?.id" [icon]="partner() ? undefined : 'people-outline'" />
        <span class="chat-text">
          <span class="chat-name whole-words">{{ name }}</span>
          @if (preview()?.date; as date) {
            <time>{{ date | dateMultiFormat: 'minidate' }}</time>
          }
          <span class="chat-last">
            @if (preview(); as last) {
              <span class="one-line">{{ !partner() && last.author ? last.author + ': ' : '' }}{{ last.text }}</span>
            } @else {
              <i class="chat-wait"></i>
            }
            @if (unread()) {
              <b class="chat-count">{{ unread() }}</b>
            }
          </span>
        </span>
      </button>
    </app-sliding-row>
  `,
  styleUrls: ['../../../../theme/controls.css', './chat-row.component.css'],
})
export class ChatRowComponent {
  readonly channel = input.required<ChannelInfo>();
  /** Missing while it is on its way. */
  readonly preview = input<Preview>();
  readonly open = output();
  readonly leave = output();

  /**
   * In a channel the last text is preceded by its author, as in 'Ana: Hello'; with a partner it is
   * just 'Hello', since the name already stands above it. A chat without partners is drawn like a
   * channel.
   */
  protected readonly partner = computed(() => {
    const { channel_type, direct_partner } = this.channel();
    return channel_type === 'chat' ? direct_partner?.[0] : undefined;
  });
  /**
   * A count of 0 or a missing one shows neither the badge nor the highlight.
   */
  protected readonly unread = computed(() => this.channel().message_unread_counter);
}
