import { Component, computed, inject } from '@angular/core';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { isAccessRefused, readFailureKey, serverReason } from '@core/server/failure-words';
import { UsersService } from '@core/session/users.service';
import { IconComponent } from '../icon/icon.component';

/** Tells why the sign-in in the background failed, and offers to try again. Of class `info-box`, or `bar`. */
@Component({
  selector: 'app-sign-in-failure',
  imports: [IconComponent, TranslatePipe],
  template: `
    <app-icon name="cloud-offline-outline" />
    <p>{{ reason() }}</p>
    <button type="button" class="button" (click)="users.retrySignIn()">{{ 'COMUN_RETRY' | translate }}</button>
  `,
  styles: `
    p {
      overflow-wrap: anywhere;
    }
    :host(.bar) {
      display: flex;
      align-items: center;
      gap: var(--vq-space-3);
      padding: var(--vq-space-2) var(--vq-space-4);
      border-top: var(--vq-line);
      background: var(--vq-fill);
      font: var(--vq-detail);
    }
    :host(.bar) p {
      flex: 1;
    }
  `,
  host: { role: 'status' },
})
export class SignInFailureComponent {
  protected readonly users = inject(UsersService);
  private readonly translate = inject(TranslateService);

  protected readonly reason = computed(() => {
    const failure = this.users.signInFailure();
    return (!isAccessRefused(failure) && serverReason(failure)) || this.translate.instant(readFailureKey(failure));
  });
}
