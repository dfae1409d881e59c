import type { Translate } from '../i18n/inject-translate';
import type { TextKey } from '../i18n/text-key';
import { RecordGone, type ServerErrorTrace } from './failures';

/** Whether the server refused a call because the user lacks the right. */
export const isAccessRefused = (failure: unknown): boolean => detailsOf(failure)?.exception_type === 'access_error';

/** The key of the text for a read that failed: not all is the line's fault. */
export function readFailureKey(failure: unknown): TextKey {
  if (failure instanceof RecordGone) return 'COMUN_RECORD_GONE';
  return isAccessRefused(failure) ? 'COMUN_LOADING_DATA_ERROR_ACCESS' : 'COMUN_LOADING_DATA_ERROR';
}

/** Why a call failed: in the server's own words where it gave any. */
export function failureText(failure: unknown, translate: Translate): string {
  // The server joins an error's two arguments with a line break, and most errors have no second one.
  const reason =
    !isAccessRefused(failure) &&
    detailsOf(failure)
      ?.message?.replace(/\nNone$/, '')
      .trim();
  return reason || translate(readFailureKey(failure));
}

/** A rejected call holds the server's error as its trace; some endpoints answer with the error itself. */
function detailsOf(failure: unknown): ServerErrorTrace['data'] {
  const { fullTrace, data } = (failure ?? {}) as ServerErrorTrace & { fullTrace?: ServerErrorTrace };
  return fullTrace?.data ?? data;
}
