/*
 * Gives the inherited form page the shared statement fields and a fixed report definition, so the
 * user has nothing to pick before a download.
 */
import { Component } from '@angular/core';
import { statementFields, statementStart } from './report-fields';
import { ReportFormComponent } from './report-form.component';
import { ReportFormPage } from './report-form.page';
import type { ReportTable } from './report-table';

/** The form for profit and loss, which is definition 1 on every server. */
@Component({
  selector: 'app-report-profit-and-loss',
  imports: [ReportFormComponent],
  template: '<report-form [page]="this" />',
})
export class ReportProfitAndLossPage extends ReportFormPage {
  override readonly table: ReportTable = {
    title: 'CRM_ACCOUNTING_RPT_PROFIT_AND_LOSS',
    wizard: 'accounting.report',
    form: statementFields,
    // `account_report_id` and `type_balance` have no field here: they go out as 1 and 'pyg'
    // whatever the user chooses.
    start: (today) => ({ account_report_id: 1, ...statementStart(today), type_balance: 'pyg' }),
  };
}
