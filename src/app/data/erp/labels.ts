/*
 * Translates the codes that the server stores in its records into label keys and, for states, into
 * tones. The two kinds of table run in opposite directions: a label table goes from code to key, a
 * tone table from tone to the codes that share it. They are kept apart, so a new state has to be
 * entered in both. The codes are the server's own spelling and must match it to the letter, while
 * the keys have to exist among the app's translations.
 */
import { codeLabel } from '../code-label';
import { codeTone } from '../code-tone';

/** States of a payment. */
export const paymentStatus = codeLabel(
  {
    draft: 'CRM_PAYMENT_STATUS_DRAFT',
    posted: 'CRM_PAYMENT_STATUS_POSTED',
    sent: 'CRM_PAYMENT_STATUS_SENT',
    reconciled: 'CRM_PAYMENT_STATUS_RECONCILED',
    cancelled: 'CRM_SALE_STATUS_CANCELED',
  },
  'unchanged',
);

/**
 * Posted and reconciled payments share a tone, so only the label tells them apart. The last code
 * is 'cancelled' here, where orders and invoices have 'cancel'; the spellings can't be exchanged,
 * though the label key is the one that sales orders use.
 */
export const paymentTone = codeTone({
  waiting: ['draft'],
  underWay: ['sent'],
  settled: ['posted', 'reconciled'],
  failed: ['cancelled'],
});

/** States of a request for quotation or a purchase order. */
export const purchasesStatus = codeLabel(
  {
    draft: 'CRM_PURCHASE_QUOTATIONS_STATUS_DRAFT',
    sent: 'CRM_PURCHASE_QUOTATIONS_STATUS_SENT',
    'to approve': 'CRM_PURCHASE_QUOTATIONS_STATUS_TOAPPROVE',
    purchase: 'CRM_PURCHASE_QUOTATIONS_STATUS_PURCHASE',
    done: 'CRM_PURCHASE_QUOTATIONS_STATUS_DONE',
    cancel: 'CRM_PURCHASE_QUOTATIONS_STATUS_CANCEL',
  },
  'unchanged',
);

/**
 * A request that waits for approval counts with the drafts, not with those already sent. A
 * confirmed order is settled, and 'done' has a tone of its own, which payments and invoices don't
 * use.
 */
export const purchasesTone = codeTone({
  waiting: ['draft', 'to approve'],
  underWay: ['sent'],
  settled: ['purchase'],
  closed: ['done'],
  failed: ['cancel'],
});

/** States of a quotation or a sales order. */
export const salesStatus = codeLabel(
  {
    draft: 'CRM_SALE_STATUS_QUOTE',
    sent: 'CRM_SALE_STATUS_QUOTE_SENT',
    sale: 'CRM_SALE_STATUS_SALE_ORDER',
    done: 'CRM_SALE_STATUS_DONE',
    cancel: 'CRM_SALE_STATUS_CANCELED',
    offer: 'CRM_SALE_STATUS_OFFER',
    offer_confirm: 'CRM_SALE_STATUS_OFFER_CONFIRM',
  },
  'unchanged',
);

/**
 * The two offer states run parallel to the quotation's: 'offer' has the tone of 'draft', and
 * 'offer_confirm' that of 'sent'. A confirmed offer is thus still under way; only 'sale' is
 * settled.
 */
export const salesTone = codeTone({
  waiting: ['draft', 'offer'],
  underWay: ['sent', 'offer_confirm'],
  settled: ['sale'],
  closed: ['done'],
  failed: ['cancel'],
});

/** States of a customer invoice or a vendor bill. */
export const salesInvoiceStatus = codeLabel(
  {
    draft: 'CRM_SALE_INVOICES_STATUS_DRAFT',
    proforma: 'CRM_SALE_INVOICES_STATUS_PROFORMA',
    proforma2: 'CRM_SALE_INVOICES_STATUS_PROFORMA2',
    open: 'CRM_SALE_INVOICES_STATUS_OPEN',
    paid: 'CRM_SALE_INVOICES_STATUS_PAID',
    cancel: 'CRM_SALE_INVOICES_STATUS_CANCEL',
  },
  'unchanged',
);

/**
 * Both proforma codes count as waiting, like a draft. An open invoice is under way until it is
 * paid.
 */
export const salesInvoiceTone = codeTone({
  waiting: ['draft', 'proforma', 'proforma2'],
  underWay: ['open'],
  settled: ['paid'],
  failed: ['cancel'],
});

/** Kinds of products. */
export const productType = codeLabel(
  {
    consu: 'CRM_PRODUCT_TYPE_LABEL_CONSU',
    service: 'CRM_PRODUCT_TYPE_LABEL_SERVICE',
    product: 'CRM_PRODUCT_TYPE_LABEL_PRODUCT',
  },
  'unchanged',
);

/** What a product's vendor bills are checked against. */
export const purchaseMethodType = codeLabel(
  {
    purchase: 'CRM_PURCHASE_METHOD_TYPE_PURCHASE',
    receive: 'CRM_PURCHASE_METHOD_TYPE_RECEIVE',
  },
  'unchanged',
);

/** Kinds of documents that an invoice can be. */
export const invoiceType = codeLabel(
  {
    invoice: 'SALES_DASHBOARD_INVOICE',
    invoice_ext: 'CRM_INVOICE_TYPE_FROM_ABROAD',
    purchase_liq: 'CRM_INVOICE_TYPE_PURCHASE_CLEARANCE',
    sales_note: 'CRM_INVOICE_TYPE_SALE_NOTE',
    anticipo: 'CRM_INVOICE_TYPE_ADVANCE',
    ticket_aereo: 'CRM_INVOICE_TYPE_AIR_TICKET',
    alicuota: 'CRM_INVOICE_TYPE_ALIQUOTS',
    gas_no_dedu: 'CRM_INVOICE_TYPE_NON_DEDUCTIBLE_EXP',
    reembolso: 'CRM_INVOICE_TYPE_EXPENSE_REIMB',
    gasto_viaje: 'CRM_INVOICE_TYPE_TRAVEL_EXPENSE',
    gasto_deducble: 'CRM_INVOICE_TYPE_DEDUCTIBLE_EXP_WITHOUT_INV',
    comp_venta_ext: 'CRM_INVOICE_TYPE_PROOF_SALE_ISSUED',
    debit_note: 'CRM_INVOICE_TYPE_DEBIT_NOTE',
    invoice_refund: 'CRM_INVOICE_TYPE_CREDIT_NOTE',
    doc_inst_fin: 'CRM_INVOICE_TYPE_DOC_ISSUED_FINANCIAL',
    doc_inst_est: 'CRM_INVOICE_TYPE_DOC_ISSUED_STATE',
  },
  'unchanged',
);

/** Kinds of foreign vendors, for the tax office. */
export const providerType = codeLabel(
  { '01': 'PROFILE_VIEW_LABEL_TYPEPROVIDERID_01', '02': 'PROFILE_VIEW_LABEL_TYPEPROVIDERID_02' },
  'unchanged',
);

/** Whether a customer is local or foreign. */
export const clientType = codeLabel(
  { loc: 'PROFILE_VIEW_LABEL_CLIENTTYPE_loc', ext: 'PROFILE_VIEW_LABEL_CLIENTTYPE_ext' },
  'unchanged',
);

/** Kinds of documents by which a partner is identified. */
export const identificationType = codeLabel(
  { c: 'PROFILE_VIEW_LABEL_TYPEID_c', p: 'PROFILE_VIEW_LABEL_TYPEID_p', r: 'PROFILE_VIEW_LABEL_TYPEID_r' },
  'unchanged',
);
