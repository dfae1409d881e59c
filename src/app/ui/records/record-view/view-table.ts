import type { FieldList, RecordRow } from '@core/server/types';

/** Records that belong to the one shown. */
export interface RelatedRead<T extends RecordRow> {
  /** The key under which the record takes them. */
  into: keyof T & string;
  model: string;
  ids: (record: T) => readonly number[];
  fields: FieldList;
  /** The record shows only together with them; else they are added when they arrive. */
  wait?: boolean;
  /** What a failure gives: no related records, or no record at all and the error dialog. */
  failure: 'empty' | 'blank';
}

/** An action in the foot of a record's view. It has succeeded unless it rejects. */
export interface RecordAction<T extends RecordRow> {
  /** A translation key, which is also the question before it runs. */
  label: string;
  /** Always when missing. */
  when?: (record: T) => boolean;
  run: (record: T) => Promise<unknown>;
  /** Asks nothing before it runs. */
  atOnce?: boolean;
  /** Changes nothing on the server, so that the record needn't be read again. */
  changesNothing?: boolean;
}

/** Everything in which the view of one kind of record differs from another. */
export interface ViewTable<T extends RecordRow> {
  model: string;
  fields: FieldList;
  related?: readonly RelatedRead<T>[];
  actions?: readonly RecordAction<T>[];
  /** The state under the record's name. */
  badge?: (record: T) => { text: string; tone?: string } | undefined;
  /** Adds the tab with the messages on the record. */
  hasMessages?: boolean;

  /** Address up to the record's id; adds the edit button. */
  editAddress?: string;
  /** Whether that button shows; always when missing. */
  mayEdit?: () => Promise<boolean>;
}
