/*
 * Supplies the views of purchases with their badge, workflow buttons, lines and totals. Each step
 * becomes an action that is offered by the order's state, may be held back by `allows`, and then
 * calls the server's method with the order's id.
 */
import { Directive, inject } from '@angular/core';
import { CrmDataService } from '@data/erp/crm-data.service';
import { purchasesStatus, purchasesTone } from '@data/erp/labels';
import type { PurchaseOrder } from '@data/erp/purchase-orders.models';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { orderSums, type Step, workflowAction } from '../order-views';
import { PurchaseProductListComponent } from './purchase-product-list.component';
import { PurchaseRowsComponent } from './purchase-rows.component';

export const PURCHASE_VIEW_PARTS = [
  PurchaseProductListComponent,
  PurchaseRowsComponent,
  RecordTabDirective,
  RecordViewComponent,
];

const MODEL = 'purchase.order';
/**
 * The states decide what is offered: 'draft' gives confirm and cancel, 'purchase' gives cancel and
 * block, 'done' only unlock.
 */
const STEPS: readonly Step[] = [
  ['CRM_PURCHASE_CONFIRM', 'button_confirm', ['draft']],
  ['CRM_CANCEL', 'button_cancel', ['draft', 'to approve', 'sent', 'purchase']],
  ['CRM_PURCHASE_SET_TO_QUOTATION', 'button_draft', ['cancel']],
  ['CRM_PURCHASE_QUOTATIONS_STATUS_UNLOCK', 'button_unlock', ['done']],
  ['CRM_SALE_BLOCK', 'button_done', ['purchase']],
];

/** What the views of a request for quotation and of a purchase order share. */
@Directive()
export abstract class PurchaseViewPage extends RecordViewPage<PurchaseOrder> {
  private readonly crm = inject(CrmDataService);

  protected readonly shared: ViewTable<PurchaseOrder> = {
    model: MODEL,
    // An order without a state yields false, and so no badge.
    badge: ({ state }) =>
      !!state && { code: state, text: purchasesStatus(state, this.translate), tone: purchasesTone(state) },
    actions: STEPS.map((step) => ({
      ...workflowAction(this.odoo, MODEL, step),
      // `step[1]` is the server's method, such as 'button_confirm'. Without an `allows` the result
      // is true; `??` keeps a false answer, which `||` would turn into true.
      before: (order: PurchaseOrder) => this.allows?.(step[1], order) ?? true,
    })),
    hasMessages: true,
  };

  protected readonly lines = this.view.agreed(({ order_line }) => this.crm.getPurchaseProductData(order_line));
  /**
   * Passed on as a function; called with the order alone, it gives untaxed amount, tax and total.
   */
  protected readonly totals = orderSums;

  /** May hold back a step that the user has agreed to; otherwise the server decides. */
  protected allows?(method: string, order: PurchaseOrder): boolean;
}
