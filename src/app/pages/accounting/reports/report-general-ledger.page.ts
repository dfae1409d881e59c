/*
 * Describes the general ledger's form and reads the journals that it offers. The inherited page
 * turns the table into a form and sends its values on a download. The journals take two requests,
 * one after the other: the wizard's defaults give the ids, and the journal model gives their
 * names.
 */
import { Component, inject } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import { readRecords } from '@data/erp/read-records';
import { linkedIds } from '@data/erp/relation-commands';
import { accountsField, entriesField, periodFields } from './report-fields';
import { ReportFormComponent } from './report-form.component';
import { ReportFormPage } from './report-form.page';
import type { ReportTable } from './report-table';

/** The form for the general ledger: every line of the chosen journals, account by account. */
@Component({
  selector: 'app-report-general-ledger',
  imports: [ReportFormComponent],
  template: '<report-form [page]="this" />',
})
export class ReportGeneralLedgerPage extends ReportFormPage {
  private readonly odoo = inject(OdooProvider);

  override readonly table: ReportTable = {
    title: 'CRM_ACCOUNTING_RPT_GENERAL_LEDGER',
    wizard: 'account.report.general.ledger',
    form: {
      target_move: entriesField,
      display_account: accountsField,
      sortby: {
        kind: 'radio',
        label: 'CRM_ACCOUNTING_RPT_ORDER_BY',
        options: [
          ['sort_date', 'CRM_ACCOUNTING_RPT_ORDER_BY_DATE'],
          ['sort_journal_partner', 'CRM_ACCOUNTING_RPT_ORDER_BY_JOURNAL_PARTNER'],
        ],
      },
      ...periodFields,
      journal_ids: {
        kind: 'several',
        label: 'CRM_ACCOUNTING_RPT_JOURNALS',
        // The arrow function puts the read off until the choices are asked for. By then `table` is
        // assigned, and `readJournals` needs its wizard name.
        choices: () => this.loading.during(this.readJournals()),
        // All the offered journals start as chosen, although `start` gives an empty list.
        preselect: (all) => all,
      },
    },
    start: (today) => ({
      target_move: 'posted',
      sortby: 'sort_journal_partner',
      journal_ids: [],
      initial_balance: false,
      display_account: 'movement',
      date_to: today,
      date_from: today,
    }),
  };

  /** Those that the server would choose are the only ones offered. */
  private async readJournals(): Promise<IdNamePair[]> {
    // Asks for the default of one field only; the reply may come without it.
    const defaults = await this.odoo.call<{ journal_ids?: unknown }>(this.table.wizard, 'default_get', [
      ['journal_ids'],
    ]);
    const ids = linkedIds(defaults.journal_ids);
    const journals = await readRecords<{ id: number; display_name: string }>(this.odoo, 'account.journal', ids, [
      'display_name',
      'name',
    ]);
    // The form takes pairs: `{ id: 3, display_name: 'Bank' }` becomes `[3, 'Bank']`.
    return journals.map(({ id, display_name }) => [id, display_name]);
  }
}
