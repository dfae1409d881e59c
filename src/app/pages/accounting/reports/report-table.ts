import type { TextKey } from '@core/i18n/text-key';
import type { ReportOptions } from '@data/erp/report-data.service';
import type { FormFields, FormValues } from '@ui/forms/form/form-fields';

/** What tells one report's form from the others. */
export interface ReportTable extends ReportOptions {
  /** A translation key. */
  title: TextKey;
  /** The server's model that produces the file. */
  wizard: string;
  form: FormFields<FormValues>;
  /** Every value that is sent, in its order, as the form starts with it. Those without a field never change. */
  start: (today: string) => FormValues;
  /** While this field is empty, a download does nothing. */
  needs?: string;
}
