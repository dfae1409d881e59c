import { Component, computed, input, output } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { failureText, isAccessRefused } from '@core/server/failure-words';
import { RecordGone } from '@core/server/failures';
import { onSignIn } from '@core/session/on-sign-in';
import { IconComponent } from '../icon/icon.component';

/**
 * Tells why a read failed, with a retry unless the record is gone. Of class `centre`, it fills the content; of class
 * `bar`, it is one line, and with `note` a box among fields.
 */
@Component({
  selector: 'app-read-failure',
  imports: [IconComponent, TranslatePipe],
  template: `
    <app-icon [name]="icon()" />
    <p>{{ reason() }}</p>
    @if (!isGone()) {
      <button type="button" class="button" (click)="retry.emit()">{{ 'COMUN_RETRY' | translate }}</button>
    }
  `,
  styleUrl: './info-box.css',
  host: { role: 'status' },
})
export class ReadFailureComponent {
  private readonly translate = injectTranslate();

  /** What the read was rejected with. */
  readonly failure = input.required<unknown>();
  readonly retry = output();

  protected readonly isGone = computed(() => this.failure() instanceof RecordGone);
  protected readonly icon = computed(() => {
    if (this.isGone()) return 'alert-circle-outline';
    return isAccessRefused(this.failure()) ? 'lock-closed-outline' : 'cloud-offline-outline';
  });
  protected readonly reason = computed(() => failureText(this.failure(), this.translate));

  constructor() {
    // What a failed sign-in has kept away comes with the next one.
    onSignIn(() => this.retry.emit());
  }
}
