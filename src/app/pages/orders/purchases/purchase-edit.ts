import { Directive, inject } from '@angular/core';
import type { Domain } from '@core/server/types';
import { DateTool } from '@core/tools/date-tool';
import { CrmDataService } from '@data/erp/crm-data.service';
import type { OrderLine } from '@data/erp/orders.models';
import type { PurchaseOrder } from '@data/erp/purchase-orders.models';
import { everyName, type FormFields, type Held, type Rule } from '@ui/forms/form/form-fields';
import { injectLineEditor, type LineEditor } from '@ui/records/lines/line-editor';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { injectLineTable, partnerRules, purchaseLines } from '../order-lines';

/** A saved purchase that is no request any more. */
export const isPurchaseOrder = ({ id, state = '' }: Held<PurchaseOrder>): boolean =>
  !!id && !['draft', 'sent', 'bid', 'confirmed'].includes(state);

/** What the forms of a request for quotation and of a purchase order share. */
@Directive()
export abstract class PurchaseEditPage extends RecordEditPage<PurchaseOrder> {
  protected readonly crm = inject(CrmDataService);

  protected readonly lines = this.injectLines();

  /** The server plans an order for the earliest of its lines, so the day that is picked for it goes to all of them. */
  private injectLines(): LineEditor<OrderLine> {
    const table = injectLineTable(purchaseLines, () => this.form);
    return injectLineEditor({
      ...table,
      blank: () => ({
        ...table.blank(),
        date_planned: this.form.readValue('date_planned') || DateTool.getThisDayNoHour(),
      }),
      shared: () => {
        const { date_planned } = this.form.values() ?? {};
        return this.form.isTouched('date_planned') ? { date_planned } : undefined;
      },
      keepsLines: () => isPurchaseOrder(this.form.values() ?? {}),
    });
  }

  /** The vendor's reference and the lines are never locked. */
  protected fields(vendors: Domain, locked: Rule<PurchaseOrder>): FormFields<PurchaseOrder> {
    return {
      partner_id: {
        kind: 'one',
        label: 'PROJECT_GROUP_PARTNER',
        model: 'res.partner',
        search: () => ({
          ...everyName(vendors),
          context: { tz: false, search_default_supplier: 1, default_supplier: 1, default_customer: 0 },
        }),
        required: true,
        locked,
        ...partnerRules(this.odoo, purchaseLines, () => this.lines),
      },
      partner_ref: { kind: 'text', label: 'CRM_PURCHASE_PROVIDER_REFERENCE' },
      date_order: { kind: 'dayOfTime', label: 'CRM_DATE_ORDER', required: true, locked },
      company_id: {
        kind: 'one',
        label: 'CRM_COMUN_COMPANY',
        model: 'res.company',
        search: () => ({ ...everyName(), context: { tz: false } }),
        locked,
      },
      date_planned: {
        kind: 'dayOfTime',
        label: 'CRM_DATE_PLANNED',
        required: true,
        locked,
        note: 'CRM_PURCHASE_DATE_PLANNED_MSG',
        noteColor: 'medium',
        noteIcon: 'calendar-outline',
      },
      order_line: { kind: 'lines', editor: this.lines },
    };
  }
}
