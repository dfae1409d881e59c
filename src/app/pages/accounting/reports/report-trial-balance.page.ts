/*
 * Gives the inherited form page four fields that other reports use too, and the values they start
 * with. Both dates start as today, so an unchanged form covers a single day.
 */
import { Component } from '@angular/core';
import { accountsField, entriesField, periodFields } from './report-fields';
import { ReportFormComponent } from './report-form.component';
import { ReportFormPage } from './report-form.page';
import type { ReportTable } from './report-table';

/** The form for the trial balance: debit, credit and balance of each account. */
@Component({
  selector: 'app-report-trial-balance',
  imports: [ReportFormComponent],
  template: '<report-form [page]="this" />',
})
export class ReportTrialBalancePage extends ReportFormPage {
  override readonly table: ReportTable = {
    title: 'CRM_ACCOUNTING_RPT_TRIAL_BALANCE',
    wizard: 'account.balance.report',
    form: { target_move: entriesField, display_account: accountsField, ...periodFields },
    // Each of these keys has a field, so the user can change everything that is sent.
    start: (today) => ({ target_move: 'posted', display_account: 'movement', date_to: today, date_from: today }),
  };
}
