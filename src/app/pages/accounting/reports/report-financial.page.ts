/*
 * Supplies the table from which the inherited page builds, fills and sends the form of a report
 * definition that the user picks. The template hands the page itself to the shared frame, which
 * takes the title, the form and the footer buttons from it.
 */
import { Component } from '@angular/core';
import { statementFields, statementStart } from './report-fields';
import { ReportFormComponent } from './report-form.component';
import { ReportFormPage } from './report-form.page';
import type { ReportTable } from './report-table';

/** The form for one of the company's own report definitions: those that have no screen to themselves. */
@Component({
  selector: 'app-report-financial',
  imports: [ReportFormComponent],
  template: '<report-form [page]="this" />',
})
export class ReportFinancialPage extends ReportFormPage {
  override readonly table: ReportTable = {
    title: 'CRM_ACCOUNTING_RPT_FINANCIAL',
    wizard: 'accounting.report',
    form: {
      account_report_id: {
        kind: 'one',
        label: 'CRM_ACCOUNTING_RPT_FINANCIAL',
        model: 'account.financial.report',
        // Both conditions must hold: a definition is offered only if it has no parent and its
        // `have_menu` isn't true.
        search: () => ({
          args: [
            ['parent_id', '=', false],
            ['have_menu', '!=', true],
          ],
          name: '',
        }),
      },
      ...statementFields,
    },
    // `false` leaves the picker empty, and `needs` holds the download back until a definition is
    // chosen.
    start: (today) => ({ account_report_id: false, ...statementStart(today), type_balance: 'bg' }),
    needs: 'account_report_id',
    checkContext: ({ uid }) => ({ uid }),
    nameFields: ['filename', 'display_name'],
  };
}
