/*
 * Fills the form of a quotation and ties its order lines to the chosen customer. A new one starts
 * from the CRM defaults or, for an opportunity, from the pipeline service; both results pass
 * through withTerms, which adds the terms of a customer that is already named. The form also
 * serves a record that has become a sales order: isSaleOrder then locks the customer and swaps the
 * quotation's dates for the confirmation date.
 */
import { Component, inject, input } from '@angular/core';
import { idOf, type Scoped } from '@core/navigation/scope';
import { CrmDataService } from '@data/erp/crm-data.service';
import { partnerTerms, saleOrders } from '@data/erp/order-terms';
import { PipelineService } from '@data/erp/pipeline.service';
import { isSaleOrder, type Quotation, sale_quotationEditModel } from '@data/erp/sale-orders.models';
import { everyName, type Held } from '@ui/forms/form/form-fields';
import { injectLineEditor } from '@ui/records/lines/line-editor';
import { LineEditorComponent } from '@ui/records/lines/line-editor.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { injectLineTable, partnerRules, saleLines } from '../order-lines';

/**
 * The exact opposite of isSaleOrder, so the quotation's dates and the confirmation date are never
 * shown together.
 */
const isQuotation = (order: Held<Quotation>) => !isSaleOrder(order);

/** Writes a quotation, blank or from an opportunity, or changes one. */
@Component({
  selector: 'app-quotation-edit',
  imports: [LineEditorComponent, RecordEditComponent],
  template: `
    <record-edit editTitle="SALES_DASHBOARD_QUOTATION_EDIT" addTitle="SALES_DASHBOARD_QUOTATION_CREATE" [page]="this">
      <line-editor after [editor]="lines" />
    </record-edit>
  `,
})
export class QuotationEditPage extends RecordEditPage<Quotation> implements Scoped<'/app/sales/quotation-add'> {
  /**
   * Absent when the quotation isn't made from an opportunity; newQuotation then uses the general
   * defaults.
   */
  readonly opportunity = input(undefined, { transform: idOf });

  private readonly crm = inject(CrmDataService);
  private readonly pipeline = inject(PipelineService);

  /**
   * Must stay above the table, whose order_line field reads this.lines at once. The form is passed
   * as a function instead, because the two refer to each other and one side has to be looked up
   * later.
   */
  protected readonly lines = injectLineEditor({
    ...injectLineTable(saleLines, () => this.form),
    // While the form has no values, an empty object is tested in their place.
    keepsLines: () => isSaleOrder(this.form.values() ?? {}),
  });

  protected override readonly table: EditTable<Quotation> = {
    model: 'sale.order',
    fields: sale_quotationEditModel,
    defaults: async () => this.withTerms(await this.newQuotation()),
    form: {
      partner_id: {
        kind: 'one',
        label: 'CRM_COMUN_CLIENT',
        model: 'res.partner',
        // Offers customers that have no parent record and no linked user; the three conditions
        // must hold together.
        search: () => ({
          ...everyName([
            ['customer', '=', true],
            ['parent_id', '=', false],
            ['user_ids', '=', false],
          ]),
          context: { tz: false, search_default_customer: 1, show_address: 1 },
        }),
        required: true,
        locked: isSaleOrder,
        ...partnerRules(this.odoo, saleLines, () => this.lines),
      },
      date_order: {
        kind: 'dayOfTime',
        label: 'CRM_DATE_ORDER',
        half: true,
        required: true,
        shown: isQuotation,
        locked: isSaleOrder,
      },
      validity_date: { kind: 'day', label: 'CRM_VALIDITY_DATE', half: true, shown: isQuotation, locked: isSaleOrder },
      confirmation_date: { kind: 'dayOfTime', label: 'CRM_CONFIRMATION_DATE', shown: isSaleOrder, locked: true },
      payment_term_id: { kind: 'one', label: 'CRM_PAYMENT_TERM', model: 'account.payment.term' },
      order_line: { kind: 'lines', editor: this.lines },
    },
  };

  /** The server's defaults may name a customer, but never what follows from it. */
  private async withTerms(values: { partner_id?: unknown }): Promise<object> {
    // Without a customer there are no terms to look up, so the values pass unchanged.
    if (!values.partner_id) return values;
    // A return to the form reads them again.
    const isRepeated = this.form.readValue('partner_id') !== undefined;
    // The terms are spread last and win over the defaults: with payment term 1 in the defaults and
    // 3 from the customer, the form gets 3.
    return { ...values, ...(await partnerTerms(this.odoo, saleOrders, values, [], isRepeated)).order };
  }

  private newQuotation(): Promise<object> {
    const opportunity = this.opportunity();
    return opportunity ? this.pipeline.quotationFor(opportunity) : this.crm.getDefaultEditQuotation();
  }
}
