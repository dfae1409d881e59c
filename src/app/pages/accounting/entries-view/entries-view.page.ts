/*
 * Shows one journal entry in two tabs, its own fields and its lines, and offers posting,
 * cancelling and printing. As in the list, a table of settings steers the inherited page, which
 * the template passes to record-view. The lines are a separate read that starts from the ids in
 * the loaded entry. Posting and cancelling go through press to the server, while print opens a PDF
 * by its address.
 */
import { Component, inject } from '@angular/core';
import {
  journalEntriesIdsModel,
  journalEntriesViewModel,
  type JournalEntry,
  type JournalEntryLine,
} from '@data/accounting/entries.models';
import { entriesStatus, entriesTone } from '@data/accounting/labels';
import { callButton } from '@data/erp/button-call';
import { readRecords } from '@data/erp/read-records';
import { asFileName, ReportDataService } from '@data/erp/report-data.service';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { EntriesLineListComponent } from './entries-line-list.component';

/** One journal entry with its lines, which can be posted, cancelled and printed. */
@Component({
  selector: 'app-entries-view',
  imports: [EntriesLineListComponent, FieldRowComponent, LoadedComponent, RecordTabDirective, RecordViewComponent],
  template: `
    <record-view heading="CRM_ACCOUNTING_ENTRY" [page]="this">
      <ng-template [recordTab]="table" let-entry>
        <app-field-row label="CRM_JOURNALENTRIES_TYPE" [value]="entry.journal_id" />
        <app-field-row label="CRM_JOURNALENTRIES_TEMPLATE" type="yes-no" [value]="entry.its_template" />
        <app-field-row label="COMUN_DATE" format="DD/MM/YYYY" [value]="entry.date" />
        <app-field-row label="CRM_JOURNALENTRIES_REFERENCE" [value]="entry.ref" />
        <app-field-row label="CRM_JOURNALENTRIES_VOUCHERTYPE" [value]="entry.tipo_comprobante" />
        <app-field-row label="CRM_JOURNALENTRIES_COMP" [value]="entry.no_comp" />
        <app-field-row label="MENU_LABEL_COMPANY" [value]="entry.company_id" />
        <app-field-row label="CRM_JOURNALENTRIES_OTHERINFO" type="html" [value]="entry.other_info" />
      </ng-template>
      <ng-template label="CRM_JOURNALENTRIES_JOURNALITEMS" [recordTab]="table">
        <app-loaded [of]="lines"><accounting-entries-line-list [lines]="lines.value()" /></app-loaded>
      </ng-template>
    </record-view>
  `,
})
export class EntriesViewPage extends RecordViewPage<JournalEntry> {
  private readonly reports = inject(ReportDataService);

  /**
   * The arrow functions look up this.translate, press and print when they are called, not while
   * the table is being built.
   */
  protected override readonly table: ViewTable<JournalEntry> = {
    model: 'account.move',
    fields: journalEntriesViewModel,
    // An entry without a state gets no badge. With 'draft', the code stays 'draft' while the text
    // and the tone are looked up from it.
    badge: ({ state }) =>
      state ? { code: state, text: entriesStatus(state, this.translate), tone: entriesTone(state) } : undefined,
    actions: [
      {
        label: 'CRM_JOURNALENTRIES_POST',
        // Draft and posted exclude each other, so an entry offers posting or cancelling but not
        // both, and in any other state neither. Printing has no such condition.
        when: ({ state }) => state === 'draft',
        run: ({ id }) => this.press('post', id),
      },
      {
        label: 'CRM_JOURNALENTRIES_CANCEL',
        when: ({ state }) => state === 'posted',
        // The name is that of the server's method and not of one in this class, so it must stay as
        // the server spells it.
        run: ({ id }) => this.press('button_cancel', id),
      },
      { label: 'CRM_PRINT', run: (entry) => this.print(entry), apart: 'print' },
    ],
  };

  /**
   * Reads the line records by the ids in the entry's line_ids. The initializer needs the inherited
   * view, which exists by now because base class fields are set first.
   */
  protected readonly lines = this.view.agreed(({ line_ids }) =>
    readRecords<JournalEntryLine>(this.odoo, 'account.move.line', line_ids, journalEntriesIdsModel),
  );

  /**
   * Shared by both state changes, which differ in the method name alone. Cancelling entry 7 calls
   * button_cancel on account.move with id 7, and the user's id travels in the context. The promise
   * is returned so that the action's caller can wait for it and see a failure.
   */
  private press(method: string, id: number): Promise<unknown> {
    const context = { search_default_misc_filter: 1, uid: this.uid };
    return callButton(this.odoo, 'account.move', method, id, context);
  }

  private print({ id, name }: JournalEntry): Promise<void> {
    // The id closes the address, so entry 7 ends in multi_account_move_report/7. The file is named
    // after the entry, with its name passed through asFileName before .pdf is added.
    const address = `/report/pdf/multi_l10n_base.multi_account_move_report/${id}`;
    return this.reports.openDocument(address, `${asFileName(name)}.pdf`);
  }
}
