import type { SheetService } from '@ui/basics/sheet/sheet.service';

/** Opens the sheet for a new task, and tells whether one was saved while the screen under it stayed. */
export async function openTaskAdd(
  sheets: SheetService,
  inputs: { note: number | false; from_note?: boolean },
): Promise<boolean> {
  const load = () => import('./task-add.page').then((m) => m.TaskAddPage);
  return !!(await sheets.open<{ save: boolean }>(load, inputs))?.save;
}
