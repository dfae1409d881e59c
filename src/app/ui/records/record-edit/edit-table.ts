import type { TextKey } from '@core/i18n/text-key';
import type { FieldsOf } from '@data/names';
import type { FormFields, FormValues, Held } from '@ui/forms/form/form-fields';

/** Everything in which the form of one kind of record differs from another. Texts are translation keys. */
export interface EditTable<T> {
  /** Empty where `save` only posts something, of which the server shows no record. */
  model: string;
  /** What is read of a record; the names of `form` when missing. */
  fields?: FieldsOf<T>;
  form: FormFields<T>;

  /** In place of the plain read. Where its promise gives nothing, the read has failed; without one no form shows. */
  read?: (id: number) => Promise<object | null | undefined> | undefined;
  /** In place of the plain read of the fields that a save is about to change. */
  look?: (id: number, fields: string[]) => Promise<object | undefined>;
  /**
   * The values with which a new record starts; a table without them creates none. While it gives undefined, the form
   * waits for a step before it, after which the screen calls `edit.load()`.
   */
  defaults?: () => object | Promise<object> | undefined;

  /** The save button is disabled until every required field is filled. */
  savesOnlyComplete?: boolean;
  /** Gives the values that are sent, as they stand, from those that the form would send. `id` is 0 for a create. */
  toSave?: (values: FormValues, held: Held<T>, id: number) => FormValues;
  /** In place of the plain create or write. Saved is what answers true or an id; a text that it throws is shown. */
  save?: (values: FormValues, id: number) => Promise<unknown>;
  /** The overlay of a save; "COMUN_LOADING_SAVE" when missing. */
  savingText?: TextKey;
  /** The error dialog for a save that the hints hold back; none when missing. */
  incompleteText?: TextKey;
  /** Said once the form is saved, and read before it is left. */
  done?: TextKey;
  /** Leads on from the form of a saved record, in whose place the next screen comes; the way back when missing. */
  leave?: (id: number) => void;
}
