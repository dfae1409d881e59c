import type { TextKey } from '@core/i18n/text-key';
import type { RecordRow } from '@core/server/types';
import type { FieldsOf } from '@data/names';
import type { SumRow } from '@ui/basics/sums/sums.component';
import type { FormFields } from '@ui/forms/form/form-fields';
import type { FormState } from '@ui/forms/form/form-state';

/** How the lines of a record are shown. Texts are translation keys. */
export interface LineCard<L> {
  heading: TextKey;
  /** The line's `name` when missing. */
  title?: (line: L) => string;
  /** A number shows as an amount of money, a text as it is. */
  rows: (line: L) => readonly SumRow[];
}

/** What a line is told since its record was changed. */
export interface Told<L extends RecordRow> {
  id: number;
  values: Partial<L>;
  /** The line's own change that is answered anew. What comes of the record's alone goes with that. */
  from?: string;
}

/** Everything in which one line editor differs from another. */
export interface LineTable<L extends RecordRow> extends LineCard<L> {
  model: string;
  fields?: FieldsOf<L>;
  /** In place of the plain read; it may `show` the lines before they are complete. Null is a failure. */
  read?: (ids: number[], show: (first: L[]) => void) => Promise<L[] | null>;
  /** The values with which a new line starts. */
  blank: () => object;
  /** A line is complete when its required fields are filled. */
  form: FormFields<L>;
  /** What the record gives to all its lines, new and saved; undefined while each keeps its own. */
  shared?: () => Partial<L> | undefined;
  /** What the card of a changed line shows beside that. It comes late or never: nobody waits for it, and it isn't saved. */
  complete?: (line: L) => Promise<Partial<L>>;
  /** The record was changed from which the open line follows: it may have to ask anew. */
  followOpen?: (form: FormState<L>) => void;
  /** The server lets no saved line go: those that were deleted come back with its refusal. */
  keepsLines?: () => boolean;
  addTitle: TextKey;
  editTitle: TextKey;
}
