/*
 * Collects a title, a server, a user and a password, and stores them as one account. The order in
 * `save` carries the rule: the server has to accept the account first, then the password is
 * encrypted, and only then is the record written and the dialog closed. A failure in the first two
 * steps keeps the dialog open with its fields, so the user can correct them and try again.
 */
import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { MultiInstances } from '@core/database/multi-instances';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { HttpFailure, OdooError } from '@core/server/failures';
import { OdooProvider } from '@core/server/odoo.provider';
import { CryptoService } from '@core/settings/crypto.service';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { CONFIG_MINIMUM_ALLOWED_VERSION } from '../../../../config';

/** @public Saves an account on some server, once a sign-in has proved it. The session that runs stays as it is. */
@Component({
  selector: 'app-add-instances',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './add-instances.page.html',
  styleUrl: '../../../../theme/erp/page-edit.css',
})
export class AddInstancesPage {
  private readonly odoo = inject(OdooProvider);
  private readonly crypto = inject(CryptoService);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);

  protected readonly title = signal('');
  protected readonly server = signal('');
  protected readonly user = signal('');
  protected readonly password = signal('');
  private readonly saving = new OneAtATime();
  /**
   * A running save counts as a reason not to save, so a second call of `onClick_Ok` does nothing
   * until the first has ended.
   */
  protected readonly canSave = computed(
    () => !!this.title() && !!this.server() && !!this.user() && !!this.password() && !this.saving.busy(),
  );

  /** The first typed character gets the scheme; a pasted address stays as it is. */
  protected onChangeServer(address: string): void {
    this.server.set(address.length === 1 ? `https://${address}` : address);
  }

  protected async onClick_Ok(): Promise<void> {
    if (this.canSave()) await this.saving.run(() => this.save());
  }

  protected dismiss(): void {
    closeSheet(this.element.nativeElement);
  }

  private async save(): Promise<void> {
    try {
      // Throws when the account is refused, which skips everything below and leads to the message
      // in the catch.
      await this.loading.during(
        this.odoo.proveAccount(this.server(), this.user(), this.password(), CONFIG_MINIMUM_ALLOWED_VERSION),
      );
      // The record gets the encrypted password, never the typed one.
      const password = await this.crypto.encryptStringAES(this.password());
      new MultiInstances(this.title(), this.user(), password, this.server())
        .save()
        .catch((error) => console.error(error));
      this.dismiss();
    } catch (failure) {
      this.loading.showError(this.translate.instant(reasonOf(failure)));
    }
  }
}

/**
 * Picks the message for a failed save. A refused login and a server's internal error have their
 * own; the rest, such as an `HttpFailure` with another status text or a failed encryption, gets
 * the general one.
 */
function reasonOf(failure: unknown): TextKey {
  if (failure instanceof OdooError && failure.title === 'wrong_login') return 'LOGIN_MSG_ERROR_USER';
  if (failure instanceof HttpFailure && failure.statusText === 'Internal Server Error') return 'LOGIN_MSG_ERROR_CNX';
  return 'LOGIN_MSG_ERROR';
}
