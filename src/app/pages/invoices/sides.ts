/*
 * Keeps the differences between sales and purchases in two tables of the same shape, so that the
 * pages contain no branches on the side. A page fetches its table once, in a field initialiser,
 * and reads labels, contexts and functions from it. Whatever a page reads must exist in both
 * tables.
 */
import type { TextKey } from '@core/i18n/text-key';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { Domain } from '@core/server/types';
import { callButton, domainOf } from '@data/erp/button-call';
import type { CrmDataService } from '@data/erp/crm-data.service';
import { paymentContexts } from '@data/erp/payments.models';
import { injectSide } from '@data/erp/side';
import { everyName } from '@ui/forms/form/form-fields';

/**
 * The named keys must hold translation keys, while further keys may hold anything. Used with
 * "satisfies", it checks the tables without widening their own, more exact types.
 */
type Texts<Names extends string> = Record<Names, TextKey> & Record<string, unknown>;
type Labels = Texts<'partnerLabel'> & {
  invoice: Texts<'personLabel' | 'dueLabel' | 'subtotalLabel'>;
  payment: Texts<'listHeading' | 'viewHeading'>;
};

/**
 * Shared by the list and the buttons of vendor bills, so both send the same type and journal.
 */
const VENDOR_BILL = { tz: false, default_type: 'in_invoice', type: 'in_invoice', journal_type: 'purchase' };

const sales = {
  name: 'sales',
  partnerLabel: 'CRM_COMUN_CLIENT',
  partnerView: '/app/sales/client-view/',
  invoice: {
    types: ['out_invoice', 'out_refund'],
    order: 'sale.order',
    // Asks the server for the action that opens the partner's history and takes the domain out of
    // it. Hence a promise, where purchases answer at once.
    of: async (odoo: OdooProvider, client: number) =>
      domainOf(await callButton(odoo, 'res.partner', 'open_partner_history', client)),
    listContext: {},
    // Declares only the user; the language that the invoice page passes as second argument is
    // ignored here and used only for purchases.
    buttonContext: (uid?: number): Record<string, unknown> => ({ journal_type: 'sale', type: 'out_invoice', uid }),
    validate: 'action_invoice_open',
    personLabel: 'CRM_COMUN_SALEPERSON',
    dueLabel: 'CRM_AMOUNT_DUE',
    subtotalLabel: 'CRM_SALE_ORDENLINE_SUBTOTAL',
  },
  payment: {
    context: paymentContexts.sales,
    defaults: (crm: CrmDataService) => crm.getDefaultEditSalesPayment(),
    partnerSearch: {
      ...everyName([['customer', '=', true]]),
      context: { default_customer: true, default_is_company: true, default_supplier: false },
    },
    listHeading: 'SALES_DASHBOARD_SALE_PAYMENTS',
    viewHeading: 'SALES_DASHBOARD_SALE_PAYMENT',
  },
} satisfies Labels;

const purchases = {
  name: 'purchases',
  partnerLabel: 'CRM_COMUN_PARTNER',
  partnerView: '/app/sales/partner-view/',
  invoice: {
    types: ['in_invoice', 'in_refund'],
    order: 'purchase.order',
    // In Odoo 'child_of' matches the partner itself and all below it, so bills of a company's
    // contacts are found too.
    of: (_: OdooProvider, client: number): Domain => [
      ['type', '=', 'in_invoice'],
      ['partner_id', 'child_of', client],
    ],
    listContext: { ...VENDOR_BILL, bin_size: true },
    // Spreads the constant into a new object for each call, so the shared one stays unchanged.
    buttonContext: (uid?: number, lang?: string): Record<string, unknown> => ({ ...VENDOR_BILL, uid, lang }),
    validate: 'budget_invoice_open',
    personLabel: 'CRM_RESPONSIBLE',
    dueLabel: 'CRM_AMOUNT_TO_PAY',
    subtotalLabel: 'CRM_AMOUNTUNTAXE',
  },
  payment: {
    context: paymentContexts.purchases,
    defaults: (crm: CrmDataService) => crm.getDefaultEditPurchasePayment(),
    partnerSearch: {
      ...everyName([['supplier', '=', true]]),
      context: { default_customer: false, default_is_company: true, default_supplier: true },
    },
    listHeading: 'SALES_DASHBOARD_PURCHASE_PAYMENTS',
    viewHeading: 'SALES_DASHBOARD_PURCHASE_PAYMENT',
  },
} satisfies Labels;

/** All in which the screens of customers' invoices and payments differ from the vendors'. */
export const injectSideTable = () => ({ sales, purchases })[injectSide()];
