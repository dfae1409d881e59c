/*
 * Sets up the form of a purchase order by handing its table and its line editor to the shared edit
 * component. The fields come from the base class, which gets the vendor search and the locking
 * rule from here.
 */
import { Component } from '@angular/core';
import { purchase_orderEditModel, type PurchaseOrder } from '@data/erp/purchase-orders.models';
import { LineEditorComponent } from '@ui/records/lines/line-editor.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { isPurchaseOrder, PurchaseEditPage } from './purchase-edit';

/** Writes or changes a purchase order with a known vendor. */
@Component({
  selector: 'app-order-edit',
  imports: [LineEditorComponent, RecordEditComponent],
  template: `
    <record-edit editTitle="PURCHASES_DASHBOARD_ORDER_EDIT" addTitle="PURCHASES_DASHBOARD_ORDER_CREATE" [page]="this">
      <line-editor after [editor]="lines" />
    </record-edit>
  `,
})
export class OrderEditPage extends PurchaseEditPage {
  /**
   * A saved order in state 'purchase' without a requisition locks partner, both dates and company;
   * one in 'draft', or one with a requisition, leaves them open.
   */
  protected override readonly table: EditTable<PurchaseOrder> = {
    model: 'purchase.order',
    fields: purchase_orderEditModel,
    defaults: this.crm.getDefaultEditPurchaseOrder,
    form: this.fields(
      [
        ['supplier', '=', true],
        ['parent_id', '=', false],
      ],
      (order) => isPurchaseOrder(order) && !order.requisition,
    ),
    incompleteText: 'COMUN_SAVE_DATA_ERROR',
  };
}
