import type { FieldList, RecordRow } from '@core/server/types';

/** When the server has last written a record: its own word that somebody has changed it. */
const LAST_WRITE = 'write_date';
/**
 * What changes nothing of a record: its stamps, who writes a comment or follows, and a heart, which its user may have
 * given a moment ago while it is still on its way.
 */
const BESIDE = [LAST_WRITE, '__last_update', 'message_ids', 'message_follower_ids', 'its_favorite', 'is_favorite'];

/** An empty set asks for all fields anyway. */
export const withLastWrite = (fields: FieldList): FieldList =>
  fields.length ? [...new Set([...fields, LAST_WRITE])] : fields;

/**
 * Whether two reads of a record tell the same of it. Of a record that nobody has written meanwhile, only the links may
 * have changed: its other values are stored, or made for each read, as an age or a token is, and may differ every time.
 */
export function isSameRecord(before: RecordRow, now: RecordRow): boolean {
  const isWritten = !now.write_date || now.write_date !== before.write_date;
  const counts = ([name, value]: [string, unknown]) =>
    !BESIDE.includes(name) && (isWritten || typeof value === 'object');
  const told = (record: RecordRow) => JSON.stringify(Object.entries(record).filter(counts));
  return told(before) === told(now);
}
