/*
 * Maps the addresses under accounting to their pages: an entry list, a view of one entry, four
 * menus and five report forms. Pages are brought in by dynamic imports, so their code is fetched
 * when a route is first visited and not with this table. The menu tiles and the entry list hold
 * these paths as plain text under /app/accounting, so a path renamed here must be renamed there
 * too; the compiler can't notice a mismatch.
 */
import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/** The accounting menus, journal entries and reports. */
export const accountingRoutes: Routes = [
  {
    path: 'accounting',
    children: [
      startsAt('dashboard'),
      {
        path: 'entries',
        loadComponent: () => import('./entries-list/entries-list.page').then((m) => m.EntriesListPage),
      },
      {
        path: 'entries-view/:id',
        // The last segment becomes the parameter id and arrives as text: entries-view/12 gives
        // '12'. The list's viewAddress ends just before that segment.
        loadComponent: () => import('./entries-view/entries-view.page').then((m) => m.EntriesViewPage),
      },
      {
        path: 'dashboard',
        loadComponent: () => import('./menus/accounting-dashboard.page').then((m) => m.AccountingDashboardPage),
      },
      {
        path: 'sales',
        loadComponent: () =>
          import('./menus/accounting-sales-dashboard.page').then((m) => m.AccountingSalesDashboardPage),
      },
      {
        path: 'purchases',
        loadComponent: () =>
          import('./menus/accounting-purchases-dashboard.page').then((m) => m.AccountingPurchasesDashboardPage),
      },
      {
        path: 'reports',
        loadComponent: () =>
          import('./menus/accounting-reports-dashboard.page').then((m) => m.AccountingReportsDashboardPage),
      },
      {
        path: 'report-general-ledger',
        loadComponent: () => import('./reports/report-general-ledger.page').then((m) => m.ReportGeneralLedgerPage),
      },
      {
        path: 'report-trial-balance',
        loadComponent: () => import('./reports/report-trial-balance.page').then((m) => m.ReportTrialBalancePage),
      },
      {
        path: 'report-balance-sheet',
        loadComponent: () => import('./reports/report-balance-sheet.page').then((m) => m.ReportBalanceSheetPage),
      },
      {
        path: 'report-profit-and-loss',
        loadComponent: () => import('./reports/report-profit-and-loss.page').then((m) => m.ReportProfitAndLossPage),
      },
      {
        path: 'report-financial',
        loadComponent: () => import('./reports/report-financial.page').then((m) => m.ReportFinancialPage),
      },
    ],
  },
];
