import { inject, Injectable } from '@angular/core';
import { pictureAddress } from '@core/links/picture-address';
import { OdooProvider } from '@core/server/odoo.provider';
import type { FieldList, IdNamePair } from '@core/server/types';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { ArrayTool } from '@core/tools/array-tool';
import { activeRecord, callButton } from './button-call';
import { defaultValues } from './default-values';
import { type Invoice, type InvoiceLine, invoicelineModel, type InvoiceTax } from './invoices.models';
import { nameTaxes, readOrderLines } from './order-lines';
import type { OrderLine } from './orders.models';
import { paymentContexts, paymentDefaultGetModel } from './payments.models';
import {
  type ColouredTag,
  crmTagModel,
  type Lead,
  leadDefaultGetModel,
  opportunityDefaultGetModel,
} from './pipeline.models';
import {
  purchase_orderDefaultGetModel,
  purchase_quotationDefaultGetModel,
  purchaseorderlineModel,
} from './purchase-orders.models';
import { readRecords } from './read-records';
import { sale_quotationDefaultGetModel, type SaleOrderLine, saleorderlineModel } from './sale-orders.models';

const CONVERSION = 'crm.lead2opportunity.partner';
const CONVERSION_FIELDS = ['user_id', 'name', 'opportunity_ids', 'team_id', 'action', 'partner_id'];
const SMALL_PICTURE = { field: 'image_small', size: [48, 48] } as const;

/** What the screens of sales and purchases share. */
@Injectable({ providedIn: 'root' })
export class CrmDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly settings = inject(LocalConfigProvider);

  private purchaseDiscount?: Promise<boolean>;

  readonly getDefaultEditLead = this.defaults('crm.lead', leadDefaultGetModel, () => ({
    default_type: 'lead',
    search_default_type: 'lead',
    needaction_menu_ref: 'crm.menu_crm_opportunities',
    search_default_to_process: 1,
  }));
  readonly getDefaultEditOpportunity = this.defaults('crm.lead', opportunityDefaultGetModel, () => ({
    default_user_id: this.odoo.getContext().uid,
    for_quoted_leads: 0,
    search_default_assigned_to_me: 1,
    default_type: 'opportunity',
  }));
  readonly getDefaultEditQuotation = this.defaults('sale.order', sale_quotationDefaultGetModel, () => ({
    hide_sale: true,
  }));
  readonly getDefaultEditPurchaseQuotation = this.defaults('purchase.order', purchase_quotationDefaultGetModel, () => ({
    search_default_todo: 1,
  }));
  readonly getDefaultEditPurchaseOrder = this.defaults('purchase.order', purchase_orderDefaultGetModel, () => ({
    search_default_todo: 1,
  }));
  readonly getDefaultEditPurchasePayment = this.defaults(
    'account.payment',
    paymentDefaultGetModel,
    () => paymentContexts.purchases,
  );
  readonly getDefaultEditSalesPayment = this.defaults(
    'account.payment',
    paymentDefaultGetModel,
    () => paymentContexts.sales,
  );

  /** The server's values for turning a lead into an opportunity: the first of three steps. */
  getCRMLEAD_default_get(lead: number): Promise<Record<string, unknown>> {
    return this.odoo.call(CONVERSION, 'default_get', [CONVERSION_FIELDS], { context: conversionOf(lead) });
  }

  /** Makes the wizard record, whose id the last step needs. The server's proposal to merge leads isn't taken. */
  getCRMLEAD_create(lead: number, values: Record<string, unknown>): Promise<number> {
    const [replace] = [values['opportunity_ids']].flat(1) as unknown[];
    const ids = Array.isArray(replace) ? (replace[2] as unknown) : values['opportunity_ids'];
    const converted = { ...values, name: 'convert', opportunity_ids: ArrayTool.prepareArrayIds4Remplace(ids) };
    return this.odoo.call(CONVERSION, 'create', [converted], { context: conversionOf(lead) });
  }

  getCRMLEAD_callButton(lead: number, wizard: number): Promise<unknown> {
    const context = { ...activeRecord('crm.lead', lead), search_disable_custom_filters: true };
    return callButton(this.odoo, CONVERSION, 'action_apply', wizard, context);
  }

  /** The server's values for a quotation that starts from an opportunity. */
  getCRMOPPORTUNITY_default_get(
    opportunity: number,
    partner?: number,
    team?: number,
  ): Promise<Record<string, unknown>> {
    const context = {
      ...activeRecord('crm.lead', opportunity),
      default_opportunity_id: opportunity,
      default_partner_id: partner,
      default_supervisory: partner,
      default_team_id: team,
      for_quoted_leads: 0,
      search_default_opportunity_id: opportunity,
      search_default_partner_id: false,
      search_disable_custom_filters: true,
    };
    return this.odoo.call('sale.order', 'default_get', [sale_quotationDefaultGetModel], { context });
  }

  /** Why an opportunity can be lost. */
  getCRMViewLostReason(): Promise<IdNamePair[]> {
    return this.odoo.call('crm.lost.reason', 'name_search', [], { name: '', args: [], operator: 'ilike' });
  }

  /** The tags of a lead or an opportunity. */
  getCRMIds({ tag_ids }: Pick<Lead, 'tag_ids'>): Promise<ColouredTag[]> {
    return readRecords(this.odoo, 'crm.lead.tag', tag_ids, crmTagModel);
  }

  /** The lines of a sales order; the names of their taxes follow. */
  getProductData(ids: readonly number[]): Promise<SaleOrderLine[]> {
    return readOrderLines<SaleOrderLine>(
      this.odoo,
      { model: 'sale.order.line', fields: saleorderlineModel, taxes: 'tax_id' },
      ids,
    );
  }

  /** The same of a purchase order. */
  getPurchaseProductData(ids: readonly number[]): Promise<OrderLine[]> {
    return readOrderLines<OrderLine>(
      this.odoo,
      { model: 'purchase.order.line', fields: purchaseorderlineModel, taxes: 'taxes_id' },
      ids,
    );
  }

  /**
   * Whether the server keeps a discount of a purchase's line: a standard one drops the value without a word. Asked once;
   * a failure counts as no, until the next question.
   */
  keepsPurchaseDiscount(): Promise<boolean> {
    return (this.purchaseDiscount ??= this.odoo
      .call<object>('purchase.order.line', 'fields_get', [['discount'], ['type']])
      .then((fields) => 'discount' in fields)
      .catch(() => {
        this.purchaseDiscount = undefined;
        return false;
      }));
  }

  /** The lines of an invoice, with their taxes as ids. */
  getInvoiceIds({ invoice_line_ids }: Pick<Invoice, 'invoice_line_ids'>): Promise<InvoiceLine[]> {
    return readRecords(this.odoo, 'account.invoice.line', invoice_line_ids, invoicelineModel, { asAdmin: true });
  }

  /** Gives those taxes their names, in place. Never rejects. */
  getInvoiceTaxesIds(lines: readonly InvoiceLine[]): Promise<void> {
    return nameTaxes(lines, 'invoice_line_tax_ids', async (ids) => {
      const taxes = await readRecords<InvoiceTax>(this.odoo, 'account.tax', ids, ['display_name']);
      return taxes.map(({ id, display_name }) => [id, display_name || '']);
    });
  }

  getClientImg(partner: number): string {
    return pictureAddress(this.settings, 'res.partner', partner, SMALL_PICTURE);
  }

  getProductImg(product: number): string {
    return pictureAddress(this.settings, 'product.template', product, SMALL_PICTURE);
  }

  /** A read of the server's values for a new record. Its context keys are asked for anew each time. */
  private defaults(model: string, fields: FieldList, keys: () => object): () => Promise<Record<string, unknown>> {
    return () => defaultValues(this.odoo, model, fields, keys());
  }
}

const conversionOf = (lead: number) => ({
  ...activeRecord('crm.lead', lead),
  needaction_menu_ref: 'crm.menu_crm_opportunities',
});
