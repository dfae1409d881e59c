import type { TextKey } from '@core/i18n/text-key';
import type { RecordRow } from '@core/server/types';
import type { FieldsOf } from '@data/names';
import type { Action } from '@ui/basics/actions/action-runner';

/** An action in the foot of a record's view. */
export interface RecordAction<T extends RecordRow> extends Action<T> {
  label: TextKey;
  /** Always when missing. */
  when?: (record: T) => unknown;
}

/** Everything in which the view of one kind of record differs from another. */
export interface ViewTable<T extends RecordRow> {
  model: string;
  fields?: FieldsOf<T>;
  /** In place of the plain read of `fields`; names `write_date` too. Where it gives nothing, the read has failed. */
  read?: (id: number) => Promise<T | null | undefined>;

  /** The record's `name` when missing; false shows none. */
  title?: false | ((record: T) => string | false | undefined);
  /** A line under the title. */
  subtitle?: (record: T) => string | false | undefined;
  /** The address of a picture over the title. */
  picture?: (record: T) => string | false | undefined;
  /** The state under the title; `code` is the server's word for it, or its stage's id. */
  badge?: (record: T) => { code?: string | number; text: string; tone?: string } | false | undefined;

  actions?: readonly RecordAction<T>[];
  /** Adds the tab with the messages on the record. */
  hasMessages?: boolean;

  /** Address up to the record's id; adds the edit button. */
  editAddress?: string;
  /** Whether that button shows; always when missing. */
  mayEdit?: () => Promise<unknown>;
}
