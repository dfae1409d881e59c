import { inject, Injectable } from '@angular/core';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import type { SelectOptions } from './choices';

/** Lets the user choose from a list, in a sheet with a search. */
@Injectable({ providedIn: 'root' })
export class SelectSheet {
  private readonly sheets = inject(SheetService);

  /**
   * Resolves with the chosen items when the user confirms, whether or not the choice changed, and with undefined
   * when the sheet is left otherwise. Clearing gives an empty list, or false where one item is chosen.
   */
  open<T>(options: SelectOptions<T> & { multiple: true }): Promise<T[] | undefined>;
  open<T>(options: SelectOptions<T> & { multiple?: false }): Promise<T | false | undefined>;
  open<T>(options: SelectOptions<T>): Promise<T[] | T | false | undefined>;
  open<T>(options: SelectOptions<T>): Promise<T[] | T | false | undefined> {
    const load = () => import('./select-sheet.component').then((m) => m.SelectSheetComponent);
    return this.sheets.open(load, { options });
  }
}
