import type { FieldList, RecordRow } from '@core/server/types';
import { withoutName } from './erp/relation-commands';

/** When the server has last written a record: its own word that somebody has changed it. */
const LAST_WRITE = 'write_date';
/**
 * What changes nothing of a record: its stamps and its age, who writes a comment or follows, and a heart, which its user
 * may have given a moment ago while it is still on its way.
 */
const BESIDE = /^(write_|__last_update|message_|total_inactivity_time)|favorite/;

/** An empty set asks for all fields anyway. */
export const withLastWrite = (fields: FieldList): FieldList =>
  fields.length ? [...new Set([...fields, LAST_WRITE])] : fields;

/**
 * Whether two reads of a record tell the same of it. Of a record that nobody has written meanwhile, only the links and
 * the related records may have changed: its other values are stored, or made for each read, as a token is, and may
 * differ every time.
 */
export function isSameRecord(before: RecordRow, now: RecordRow): boolean {
  const isWritten = !now.write_date || now.write_date !== before.write_date;
  const told = (record: RecordRow) => {
    const values = Object.entries(record).filter(([, value]) => isWritten || typeof value === 'object');
    // Some names come after what they name, as those of a line's taxes.
    return JSON.stringify(Object.fromEntries(values), (name, value: unknown) =>
      BESIDE.test(name) ? undefined : withoutName(value),
    );
  };
  return told(before) === told(now);
}
