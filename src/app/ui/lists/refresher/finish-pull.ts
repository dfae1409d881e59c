import { pause } from '@core/tools/pause';

const LIMIT_MS = 2000;

/** The sign of a pulled list goes with the load that the pull began, and doesn't outstay a slow one. */
export async function finishPull(pull: { target: EventTarget | null }, load: Promise<unknown>): Promise<void> {
  await Promise.race([load, pause(LIMIT_MS)]);
  await (pull.target as HTMLIonRefresherElement).complete();
}
