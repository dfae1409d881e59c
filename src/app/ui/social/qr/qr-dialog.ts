import { inject, Injectable } from '@angular/core';
import { SheetService } from '@ui/basics/sheet/sheet.service';

/** Shows a record's QR code over the screen. */
@Injectable({ providedIn: 'root' })
export class QrDialog {
  private readonly sheets = inject(SheetService);

  /** `uri` is "/web/image/", the model, "/" and the record's id. */
  async open(uri: string): Promise<void> {
    const load = () => import('./qr-view.page').then((m) => m.QrViewPage);
    await this.sheets.open(load, { uri }, 'customAlertQr');
  }
}
