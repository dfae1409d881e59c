import type { SheetService } from '@ui/basics/sheet/sheet.service';

/** Opens the sheet for a new task, of a review or of none, and tells whether one was saved while the screen under it stayed. */
export async function openTaskAdd(sheets: SheetService, note: number | false): Promise<boolean> {
  const load = () => import('./task-add.page').then((m) => m.TaskAddPage);
  return !!(await sheets.open<{ save: boolean }>(load, { note }))?.save;
}
