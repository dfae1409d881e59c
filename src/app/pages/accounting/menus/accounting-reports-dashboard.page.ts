/*
 * Shows the reports menu as tiles that lead to the report forms. A further report needs a tile
 * here as well as a route of its own among the accounting routes, since neither is derived from
 * the other.
 */
import { Component } from '@angular/core';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileScreenComponent } from '@ui/basics/tile-menu/tile-screen.component';

/** The menu of the five reports. */
@Component({
  selector: 'app-accounting-reports-dashboard',
  imports: [TileScreenComponent],
  template: '<app-tile-screen title="CRM_ACCOUNTING_RPT_REPORTS" start="back" [tiles]="tiles" />',
})
export class AccountingReportsDashboardPage {
  /**
   * The tiles share one icon, so the label is what tells them apart. Their order here is the order
   * in which they are handed to the tile screen.
   */
  protected readonly tiles: Tile[] = [
    {
      icon: 'newspaper-outline',
      label: 'CRM_ACCOUNTING_RPT_GENERAL_LEDGER',
      address: '/app/accounting/report-general-ledger',
    },
    {
      icon: 'newspaper-outline',
      label: 'CRM_ACCOUNTING_RPT_TRIAL_BALANCE',
      address: '/app/accounting/report-trial-balance',
    },
    {
      icon: 'newspaper-outline',
      label: 'CRM_ACCOUNTING_RPT_BALANCE_SHEET',
      address: '/app/accounting/report-balance-sheet',
    },
    {
      icon: 'newspaper-outline',
      label: 'CRM_ACCOUNTING_RPT_PROFIT_AND_LOSS',
      address: '/app/accounting/report-profit-and-loss',
    },
    { icon: 'newspaper-outline', label: 'CRM_ACCOUNTING_RPT_FINANCIAL', address: '/app/accounting/report-financial' },
  ];
}
