import { idle } from '../tools/idle';

/** What tells that the line is broken has to come while it works: as soon as the first screen has all that it needs. */
export async function fetchDialogs(): Promise<void> {
  await idle(300);
  await document.fonts.ready;
  await Promise.allSettled([import('@ionic/angular/alert-controller'), import('@ionic/angular/loading-controller')]);
}
