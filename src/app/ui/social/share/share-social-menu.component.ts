/*
 * Sends one record to the user's wall or to another app, and closes the menu once that has worked.
 * The four outside ways and the wall all end in `share`, which runs them through one `OneAtATime`
 * and turns a failure into an error message. The wall asks `ConfirmService` first and reports
 * success afterwards. The outside ways send the record's name and the link that `shareLink` makes
 * from the server address and the record's page.
 */
import { Component, computed, ElementRef, inject, input } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { Sharing } from '@core/phone/sharing';
import { Delivery } from '@core/server/delivery';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { WallDataService } from '@data/wall/wall-data.service';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';

/** What is shared of a record; the website shows it under `website_url`. */
export interface SharedRecord {
  id: number;
  display_name?: string | false;
  website_url?: string | false;
}

/** The pop-over that shares a record: on the user's own wall, or through other apps. See `ShareMenu`. */
@Component({
  selector: 'app-share-social-menu',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './share-social-menu.component.html',
  styleUrl: '../../../../theme/menu.css',
})
export class ShareSocialMenuComponent {
  private readonly wall = inject(WallDataService);
  private readonly sharing = inject(Sharing);
  private readonly settings = inject(LocalConfigProvider);
  private readonly loading = inject(LoadingService);
  private readonly confirm = inject(ConfirmService);
  private readonly translate = inject(TranslateService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly data = input.required<SharedRecord>();
  /** The record's server model. */
  readonly model = input.required<string>();

  /**
   * One object for as long as the menu lives: `maySend` is asked about the same delivery that `of`
   * wraps, so a second try is judged with the first one known.
   */
  private readonly delivery = new Delivery();
  private readonly sending = new OneAtATime();
  protected readonly busy = this.sending.busy;
  /**
   * The name can be `false` as well as missing; both become an empty text.
   */
  private readonly subject = computed(() => this.data().display_name || '');
  private readonly url = computed(() => shareLink(this.settings.getServer(), this.data().website_url));

  protected async onClick_ShareWall(): Promise<void> {
    // Asked before `share` starts, so a no sends nothing, shows no error and leaves the menu open.
    if (!(await this.confirm.maySend(this.delivery))) return;
    await this.share(
      () => this.covered(this.delivery.of(this.wall.shares(this.data().id, this.model()))),
      () => this.showShareOk(),
    );
  }

  protected onClick_ShareFacebook(): Promise<void> {
    return this.share(() => this.sharing.facebook({ text: this.subject(), link: this.url() }));
  }

  protected onClick_ShareTwitter(): Promise<void> {
    return this.share(() => this.sharing.twitter({ text: this.subject(), link: this.url() }));
  }

  protected onClick_ShareWhatsApp(): Promise<void> {
    return this.share(() => this.sharing.whatsapp({ text: this.subject(), link: this.url() }));
  }

  /**
   * Covered by the same loading message as the wall, which the three apps above go without.
   */
  protected onClick_ShareMail(): Promise<void> {
    return this.share(() => this.covered(this.sharing.mail(this.subject(), this.url())));
  }

  /** One at a time. What can't be shared leaves the menu open for another way. */
  private share(send: () => Promise<unknown>, done?: () => void): Promise<void> {
    // The order matters: `done` and the closing wait for `send`, so a rejection skips both and
    // lands in the catch. The failure ends there, and callers get no rejection from it.
    return this.sending.run(async () => {
      try {
        await send();
        done?.();
        this.closeDialog();
      } catch {
        this.showErrorShare();
      }
    });
  }

  private closeDialog(): void {
    closeSheet(this.element);
  }

  private covered<T>(sending: Promise<T>): Promise<T> {
    return this.loading.during(sending, 'WALL_VIEW_SHARE_WALL_MSG');
  }

  private showShareOk(): void {
    this.loading.showText(this.translate.instant('WALL_VIEW_SHARE_WALL_OK'));
  }

  private showErrorShare(): void {
    this.loading.showError(this.translate.instant('COMUN_DIALOG_ERROR_TITLE'));
  }
}

/** The public page of a record; of one without such a page, the server's. */
export function shareLink(server: string, page: string | false | undefined): string {
  // Takes one slash off the end of the server and one off the start of the page, so that the
  // joined address does not double them: `/business/acme-7` and `business/acme-7` both end as
  // `/website/share/business/acme-7`. A page that is `false`, missing or empty gives the bare
  // server address.
  const address = server.replace(/\/$/, '');
  return page ? `${address}/website/share/${page.replace(/^\//, '')}` : address;
}
