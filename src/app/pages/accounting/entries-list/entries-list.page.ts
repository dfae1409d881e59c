/*
 * Describes the journal entry list as settings, while the inherited RecordListPage and the
 * record-list component do the work. The template hands the page itself to record-list and draws a
 * row with entry-card, whose view event calls the inherited openRecord with that row's id. The
 * table names the server model and fields, and offers the orders, filters and groupings to choose
 * from.
 */
import { Component } from '@angular/core';
import { journalEntriesModel, type JournalEntryRow } from '@data/accounting/entries.models';
import { entriesStatus } from '@data/accounting/labels';
import { dateFilters, FIRST_RANGES } from '@ui/records/record-list/date-filters';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { EntryCardComponent } from './entry-card.component';

/** The journal entries with their total. */
@Component({
  selector: 'app-entries-list',
  imports: [EntryCardComponent, RecordCardDirective, RecordListComponent],
  template: `
    <record-list heading="CRM_ACCOUNTING_ENTRIES" [page]="this">
      <ng-template [recordCard]="table" let-entry>
        <entry-card [entry]="entry" (view)="openRecord(entry.id)" />
      </ng-template>
    </record-list>
  `,
})
export class EntriesListPage extends RecordListPage<JournalEntryRow> {
  /**
   * Set after the base class's constructor has run, as subclass fields are, so code in that
   * constructor can't read it yet.
   */
  protected override readonly table: ListTable<JournalEntryRow> = {
    model: 'account.move',
    fields: journalEntriesModel,
    // Builds a new object on every call, so a caller that changes the result leaves later requests
    // alone. In Odoo, bin_size asks for the size of binary fields in place of their content, which
    // keeps the answer small.
    context: () => ({ search_default_misc_filter: 1, bin_size: true, tz: false }),
    sums: [{ field: 'amount', label: 'CRM_AMOUNT' }],
    // State values are codes and need words: 'posted' goes through entriesStatus with the
    // translator. Values of the other groupings, such as a partner or a journal, are shown as they
    // came.
    groupTitle: (parameter, value) => (parameter === 'state' ? entriesStatus(value, this.translate) : value),
    orders: [
      [1, 'CRM_COMUN_MORERECENT', 'date DESC'],
      [2, 'CRM_COMUN_LESSRECENT', 'date ASC'],
      [3, ['CRM_COMUN_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
      [4, ['CRM_COMUN_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
      [5, ['COMUN_USER', 'COMUN_ORDER_AZ'], 'partner_id ASC'],
      [6, ['COMUN_USER', 'COMUN_ORDER_ZA'], 'partner_id DESC'],
      [9, ['COMUN_ORDER_MORE', 'COMUN_TOTAL'], 'amount DESC'],
      [10, ['COMUN_ORDER_LESS', 'COMUN_TOTAL'], 'amount ASC'],
    ],
    // A row holds a number, a label key and an Odoo domain. A dotted field such as journal_id.type
    // tests a field of the linked journal. The fixed rows use the numbers 2 to 9 and dateFilters
    // is given 12, so a new fixed row needs a number that clashes with neither.
    filters: () => [
      [2, 'CRM_JOURNALENTRIES_FILTER_TEMPLATE', [['its_template', '=', true]]],
      [3, 'CRM_JOURNALENTRIES_STATUS_NOT_ACCOUNTED', [['state', '=', 'draft']]],
      [4, 'CRM_JOURNALENTRIES_STATUS_ACCOUNTED', [['state', '=', 'posted']]],
      [5, 'SALES_TITLE', [['journal_id.type', '=', 'sale']]],
      [6, 'PURCHASES_TITLE', [['journal_id.type', '=', 'purchase']]],
      [7, 'CRM_JOURNALENTRIES_FILTER_BANKOP', [['journal_id.type', '=', 'bank']]],
      [8, 'CRM_JOURNALENTRIES_FILTER_CASHOP', [['journal_id.type', '=', 'cash']]],
      [9, 'CRM_JOURNALENTRIES_FILTER_MISCELLANEOSOP', [['journal_id.type', '=', 'general']]],
      ...dateFilters(12, { day: 'date' }, FIRST_RANGES),
    ],
    groups: [
      [2, 'CRM_COMMERCIAL_PARTNER', 'partner_id'],
      [3, 'CRM_JOURNALENTRIES_TRANSACTIONTYPE', 'journal_id'],
      [4, 'CRM_JOURNALENTRIES_VOUCHERTYPE', 'tipo_comprobante'],
      [5, 'CRM_COMUN_COMPANY', 'company_id'],
      [6, 'COMUN_STATUS', 'state'],
      [7, 'COMUN_DATE', 'date'],
    ],
    viewAddress: '/app/accounting/entries-view/',
  };
}
