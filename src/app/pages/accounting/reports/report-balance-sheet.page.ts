/*
 * Sets up the balance sheet form as data for the inherited ReportFormPage, with fields and
 * starting values shared through report-fields.
 */
import { Component } from '@angular/core';
import { statementFields, statementStart } from './report-fields';
import { ReportFormComponent } from './report-form.component';
import { ReportFormPage } from './report-form.page';
import type { ReportTable } from './report-table';

/** The form for the balance sheet, which is definition 4 on every server. */
@Component({
  selector: 'app-report-balance-sheet',
  imports: [ReportFormComponent],
  template: '<report-form [page]="this" />',
})
export class ReportBalanceSheetPage extends ReportFormPage {
  override readonly table: ReportTable = {
    title: 'CRM_ACCOUNTING_RPT_BALANCE_SHEET',
    wizard: 'accounting.report',
    form: statementFields,
    // Order matters in this object: type_balance comes after the shared values and wins over them,
    // while account_report_id comes before and would lose to a shared value of that name.
    start: (today) => ({ account_report_id: 4, ...statementStart(today), type_balance: 'bg' }),
  };
}
