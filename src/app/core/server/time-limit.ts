import { HttpFailure } from './failures';

/** How long a call may go unanswered before it counts as a failure of the line. */
export const CALL_LIMIT_MS = 60_000;
/** The same for uploads, downloads and reports. */
export const LONG_CALL_LIMIT_MS = 300_000;

/** A request of more letters than this carries a picture or a file. */
const UPLOAD_LENGTH = 50_000;

export const limitForSending = (body: unknown): number =>
  String(body).length > UPLOAD_LENGTH ? LONG_CALL_LIMIT_MS : CALL_LIMIT_MS;

interface Limits<T> {
  url: string;
  limit: number;
  /** Gives the exchange up. */
  signal?: AbortSignal;
  /** Takes an answer that comes all the same: not every phone can call a request back. */
  late?: (answer: T) => void;
}

/** Runs an exchange, and gives it up when its time is over or its caller leaves. */
export function inTime<T>(
  { url, limit, signal, late }: Limits<T>,
  exchange: (signal: AbortSignal) => Promise<T>,
): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const running = new AbortController();
    const giveUp = () => {
      reject(new HttpFailure(0, 'Unknown Error', url, 'Given up without an answer'));
      running.abort();
    };
    if (signal?.aborted) return giveUp();
    const timer = setTimeout(giveUp, limit);
    signal?.addEventListener('abort', giveUp);
    exchange(running.signal)
      .then((answer) => (running.signal.aborted ? late?.(answer) : resolve(answer)), reject)
      .finally(() => {
        clearTimeout(timer);
        signal?.removeEventListener('abort', giveUp);
      });
  });
}
