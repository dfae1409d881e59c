/*
 * Shows an image whose address is put together from the configured server, the `uri` input and a
 * size; the browser fetches it, so there is no loading code here. The button closes the sheet
 * through the component's own host element.
 */
import { Component, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';

/** A record's QR code, drawn by the server. */
@Component({
  selector: 'app-qr-view',
  imports: [IconComponent, TranslatePipe],
  template: `
    <header class="sheet-bar">
      <h2>{{ 'COMUN_QR_CODE' | translate }}</h2>
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="'COMUN_BTN_CANCEL' | translate"
        (click)="onClick_BackButton()"
      >
        <app-icon name="close-circle-outline" />
      </button>
    </header>
    <img alt="" [src]="getImgQR(250, 250)" />
  `,
  styles: `
    img {
      width: 100%;
      aspect-ratio: 1;
      padding: 0 var(--vq-space-4) var(--vq-space-4);
    }
  `,
})
export class QrViewPage {
  private readonly settings = inject(LocalConfigProvider);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);

  /** The record's picture on the server, up to its id. */
  readonly uri = input.required<string>();

  /**
   * For the uri `/web/image/some.model/7` the template's call gives the server address followed by
   * `/web/image/some.model/7/qr_code/250x250`. Without a width the size is left out and the path
   * ends in `qr_code/`.
   */
  protected getImgQR(width?: number, height?: number): string {
    return `${this.settings.getServer()}${this.uri()}/qr_code/${width ? `${width}x${height}` : ''}`;
  }

  protected onClick_BackButton(): void {
    closeSheet(this.element.nativeElement);
  }
}
