/*
 * Both the failure shown here and the retry behind the button come from UsersService, so the
 * component takes no input and keeps no state of its own.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { isAccessRefused, readFailureKey, serverReason } from '@core/server/failure-words';
import { UsersService } from '@core/session/users.service';
import { IconComponent } from '../icon/icon.component';

/** Tells why the sign-in in the background failed, and offers to try again. Of class `bar`, it is one line. */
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
  `,
  host: { class: 'info-box', role: 'status' },
})
export class SignInFailureComponent {
  protected readonly users = inject(UsersService);
  private readonly translate = inject(TranslateService);

  /**
   * The server's own reason goes first. A refused access skips it, and a failure without such a
   * reason has none to show; both get the translated text of the failure's key.
   */
  protected readonly reason = computed(() => {
    const failure = this.users.signInFailure();
    return (!isAccessRefused(failure) && serverReason(failure)) || this.translate.instant(readFailureKey(failure));
  });
}
