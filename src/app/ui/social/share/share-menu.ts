/*
 * Imports the menu component when it is asked for, and hands the sheet service the tap's event for
 * the place and the record with its model as inputs.
 */
import { inject, Injectable } from '@angular/core';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import type { SharedRecord } from './share-social-menu.component';

/** Opens the share menu at the button that was tapped. */
@Injectable({ providedIn: 'root' })
export class ShareMenu {
  private readonly sheets = inject(SheetService);

  async open(event: Event, data: SharedRecord, model: string): Promise<void> {
    const load = () => import('./share-social-menu.component').then((m) => m.ShareSocialMenuComponent);
    await this.sheets.openMenu(event, load, { data, model });
  }
}
