import type { TextKey } from '@core/i18n/text-key';
import type { Field, FormFields, FormValues } from '@ui/forms/form/form-fields';

/** The wizards take a moment and keep its first ten letters: the day travels as it is shown, in every time zone. */
const atNoon = (day: unknown) => `${String(day)}T12:00:00.000Z`;

const dayField = (label: TextKey): Field<FormValues> => ({
  kind: 'day',
  label,
  half: true,
  required: true,
  toServer: atNoon,
  untouched: atNoon,
});

export const periodFields: FormFields<FormValues> = {
  date_from: dayField('CRM_ACCOUNTING_RPT_START_DATE'),
  date_to: dayField('CRM_ACCOUNTING_RPT_END_DATE'),
};

export const entriesField: Field<FormValues> = {
  kind: 'radio',
  label: 'CRM_ACCOUNTING_RPT_TARGET_MOVES',
  options: [
    ['posted', 'CRM_ACCOUNTING_RPT_ALL_POSTED_ENTRIES'],
    ['all', 'CRM_ACCOUNTING_RPT_ALL_ENTRIES'],
  ],
};

export const accountsField: Field<FormValues> = {
  kind: 'radio',
  label: 'CRM_ACCOUNTING_RPT_DISPLAY_ACCOUNTS',
  options: [
    ['all', 'CRM_ACCOUNTING_RPT_DISPLAY_ALL'],
    ['movement', 'CRM_ACCOUNTING_RPT_DISPLAY_MOVEMENTS'],
    ['not_zero', 'CRM_ACCOUNTING_RPT_DISPLAY_NOT_ZERO'],
  ],
};

/** The fields of the reports that follow a definition: balance sheet, profit and loss, and the company's own. */
export const statementFields: FormFields<FormValues> = {
  target_move: entriesField,
  ...periodFields,
  monthly_comparison: { kind: 'switch', heading: 'CONFIG_DIV_GENERAL', label: 'RPT_ACCOUNTING_MONTHLY_COMPARISON' },
  debit_credit: { kind: 'switch', label: 'CRM_ACCOUNTING_RPT_DISPLAY_DEBITCREDIT_COLUMNS' },
};

/** The values that these start with. None of them compares with another period. */
export const statementStart = (today: string): FormValues => ({
  date_from: today,
  date_from_cmp: false,
  date_to: today,
  date_to_cmp: false,
  debit_credit: false,
  enable_filter: false,
  filter_cmp: 'filter_no',
  label_filter: false,
  target_move: 'posted',
  monthly_comparison: false,
});
