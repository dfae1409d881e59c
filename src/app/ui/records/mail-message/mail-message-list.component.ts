import { Component, computed, effect, inject, input, linkedSignal, signal, untracked } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Pair } from '@core/server/types';
import { Newest } from '@core/tools/newest';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { ImageUnsafePipe } from '@ui/basics/filters/image-unsafe.pipe';
import { EMPTY } from '@ui/basics/filters/no-false.pipe';
import { HtmlViewComponent } from '@ui/basics/html-view/html-view.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import type { ThreadRecord } from './message-wizard';

/** A message as the server prepares it for showing. */
interface ShownMessage {
  id: number;
  /** In Base64. */
  author_avatar: string | false;
  author_id: Pair;
  date: string | false;
  /** HTML. */
  body: string | false;
  subtype_id: Pair;
  tracking_value_ids?: { changed_field: string | false; old_value: unknown; new_value: unknown }[];
}

/** The messages on a record. They are read anew whenever the record was. */
@Component({
  selector: 'base-mail-message-list',
  imports: [
    DateMultiFormatPipe,
    HtmlViewComponent,
    IconComponent,
    ImageUnsafePipe,
    InfoBoxComponent,
    ReadFailureComponent,
    TranslatePipe,
  ],
  templateUrl: './mail-message-list.component.html',
  styleUrl: './mail-message-list.component.css',
})
export class MailMessageListComponent {
  private readonly odoo = inject(OdooProvider);

  readonly data = input<ThreadRecord>();

  private readonly recordId = computed(() => this.data()?.id);
  /** Those of one record stay while they are read anew; another record starts without any. */
  protected readonly messages = linkedSignal<unknown, ShownMessage[]>({ source: this.recordId, computation: () => [] });
  protected readonly isLoading = signal(false);
  /** What came in place of the messages. */
  protected readonly failure = signal<unknown>(undefined);

  private readonly message_ids = computed(() => this.data()?.message_ids);
  private readonly reads = new Newest();

  constructor() {
    effect(() => {
      if (this.message_ids()) untracked(() => void this.getMessages());
    });
  }

  protected async getMessages(): Promise<void> {
    const isNewest = this.reads.start();
    this.isLoading.set(true);
    const answer = await this.odoo
      .call('mail.message', 'message_format', [this.message_ids()], { context: { tz: false } })
      .catch((failure: unknown) => failure);
    if (!isNewest()) return;
    this.failure.set(Array.isArray(answer) ? undefined : answer || new Error('No messages came.'));
    if (Array.isArray(answer)) this.messages.set(answer as ShownMessage[]);
    this.isLoading.set(false);
  }

  /** A number that became 0 is a value; a field that was emptied has none. */
  protected textOf(value: unknown): string {
    return value === 0 ? '0' : String(value || EMPTY);
  }
}
