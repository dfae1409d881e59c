/*
 * Sets up the shared purchase form for requests for quotation: the base class brings the line
 * editor and the builder of the form's fields, and the table adds the model, the fields to read
 * and the defaults.
 */
import { Component } from '@angular/core';
import { purchase_quotationEditModel, type PurchaseOrder } from '@data/erp/purchase-orders.models';
import { LineEditorComponent } from '@ui/records/lines/line-editor.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { isPurchaseOrder, PurchaseEditPage } from './purchase-edit';

/** Writes or changes a request for quotation, which may go to any partner. */
@Component({
  selector: 'app-quotation-edit',
  imports: [LineEditorComponent, RecordEditComponent],
  template: `
    <record-edit
      editTitle="PURCHASES_DASHBOARD_QUOTATION_EDIT"
      addTitle="PURCHASES_DASHBOARD_QUOTATION_CREATE"
      [page]="this"
    >
      <line-editor after [editor]="lines" />
    </record-edit>
  `,
})
export class QuotationEditPage extends PurchaseEditPage {
  /**
   * The initializer uses inherited members, which works because a base class sets its fields
   * before those of a subclass. isPurchaseOrder is handed over uncalled.
   */
  protected override readonly table: EditTable<PurchaseOrder> = {
    model: 'purchase.order',
    fields: purchase_quotationEditModel,
    defaults: this.crm.getDefaultEditPurchaseQuotation,
    form: this.fields([], isPurchaseOrder),
  };
}
