/*
 * Names the fields to ask for when journal entries and their lines are read, and gives the shapes
 * in which the replies are used. The lists and the interfaces aren't tied to each other by type,
 * so a new field has to be added to both.
 */
import type { Pair } from '@core/server/types';
import { names } from '../names';

export const journalEntriesModel = names(`
  date id tipo_comprobante no_comp name partner_id ref journal_id amount state currency_id
`);

export const journalEntriesViewModel = names(`
  tipos_de_egreso company_id currency_id narration journal_id state ref tipo_comprobante other_info date no_comp name
  amount its_template line_ids display_name
`);

/**
 * Fields of an entry's lines, which `JournalEntry` holds only as ids in `line_ids`.
 */
export const journalEntriesIdsModel = names(`
  account_id partner_id name analytic_account_id analytic_distribution_id amount_currency company_currency_id
  currency_id debit credit date_maturity
`);

/** A journal entry as its card shows it. */
export interface JournalEntryRow {
  id: number;
  name: string;
  partner_id: Pair;
  journal_id: Pair;
  /**
   * False stands for an empty field, so test for it before using the text.
   */
  no_comp: string | false;
  date: string | false;
  amount: number;
  state: string;
}

/** A journal entry as its view shows it. */
export interface JournalEntry {
  id: number;
  name: string;
  state: string;
  journal_id: Pair;
  company_id: Pair;
  its_template: boolean;
  date: string | false;
  ref: string | false;
  tipo_comprobante: string | false;
  no_comp: string | false;
  other_info: string | false;
  line_ids: number[];
}

export interface JournalEntryLine {
  id: number;
  name: string;
  partner_id: Pair;
  account_id: Pair;
  debit: number;
  credit: number;
  date_maturity: string | false;
}
