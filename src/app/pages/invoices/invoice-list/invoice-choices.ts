/*
 * Holds the sort orders, filters and groupings that the invoice list offers, for sales and
 * purchases alike. Each row pairs a number and a label with a sort clause, a server condition or a
 * field name. The list page puts them into its table as they are, except the filters, which it
 * builds for the current user.
 */
import type { DomainTerm } from '@core/server/types';
import { DateTool } from '@core/tools/date-tool';
import { dateFilters, FIRST_RANGES, LAST_RANGES } from '@ui/records/record-list/date-filters';
import type { FilterRow, GroupRow, OrderRow } from '@ui/records/record-list/list-table';

/**
 * Shared by the filters 8, 17 and 19, which therefore agree on what open means.
 */
const IS_OPEN: DomainTerm = ['state', '=', 'open'];
/**
 * Keeps drafts and cancelled invoices out of the filters by kind: 10, 11 and 16.
 */
const IS_VALIDATED: DomainTerm = ['state', 'in', ['open', 'paid']];

/**
 * The numbers needn't follow each other: 7 and 8 are skipped here.
 */
export const invoiceOrders: readonly OrderRow[] = [
  [1, 'CRM_COMUN_MORERECENT', 'date_invoice DESC'],
  [2, 'CRM_COMUN_LESSRECENT', 'date_invoice ASC'],
  [3, ['CRM_COMUN_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
  [4, ['CRM_COMUN_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
  [5, ['CRM_COMUN_CLIENT', 'COMUN_ORDER_AZ'], 'partner_id ASC'],
  [6, ['CRM_COMUN_CLIENT', 'COMUN_ORDER_ZA'], 'partner_id DESC'],
  [9, ['COMUN_ORDER_MORE', 'COMUN_TOTAL'], 'amount_total_signed DESC'],
  [10, ['COMUN_ORDER_LESS', 'COMUN_TOTAL'], 'amount_total_signed ASC'],
];

/**
 * A function, since filter 20 needs the user's id and filter 19 a date taken at the call.
 * Conditions use Odoo's prefix notation: '&' joins the two terms after it, and a further term, as
 * in filter 10, is joined by an implied "and". Filter 19 compares with '<', so an invoice due on
 * the very date that DateTool gives isn't matched. The date ranges start at 12 and 30; those from
 * 12 must end before 16 for the numbers to stay distinct.
 */
export const invoiceFilters = (uid: number): FilterRow[] => [
  [2, 'CRM_NOT_SENDED', [['ebi_state', '=', 'draft']]],
  [3, 'CRM_SENDED', [['ebi_state', '=', 'send']]],
  [4, 'CRM_AUTHORIZED', [['ebi_state', '=', 'auth']]],
  [5, 'CRM_UNAUTHORIZED', [['ebi_state', '=', 'noauth']]],
  [6, 'CRM_ANNULLED', [['ebi_state', '=', 'cancel']]],
  [7, 'CRM_SALE_INVOICES_STATUS_DRAFT', [['state', 'in', ['draft', 'proforma']]]],
  [8, 'CRM_SALE_INVOICES_STATUS_OPEN', [IS_OPEN]],
  [9, 'CRM_SALE_STATUS_CANCELED', [['state', '=', 'cancel']]],
  [
    10,
    'SALES_DASHBOARD_INVOICE',
    ['&', IS_VALIDATED, ['type', 'in', ['out_invoice', 'in_invoice']], ['tipo_factura', '=', 'invoice']],
  ],
  [11, 'CRM_CREDIT_NOTES', ['&', IS_VALIDATED, ['type', 'in', ['out_refund', 'in_refund']]]],
  ...dateFilters(12, { day: 'date_invoice' }, FIRST_RANGES),
  [16, 'CRM_DEBIT_NOTES', ['&', IS_VALIDATED, ['tipo_factura', '=', 'debit_note']]],
  [17, 'CRM_NOT_PAYED', [IS_OPEN]],
  [18, 'CRM_SALE_INVOICES_STATUS_PAID', [['state', '=', 'paid']]],
  [19, 'CRM_EXPIRATION', ['&', ['date_due', '<', DateTool.getThisDayNoHour()], IS_OPEN]],
  [20, 'CRM_MYINVOICES', [['user_id', '=', uid]]],
  [21, 'CRM_OUTSTANDING_ADVANCES', [['has_outstanding_advance', '=', true]]],
  ...dateFilters(30, { day: 'date_invoice' }, LAST_RANGES),
];

/**
 * The third entry is the field to group by. The list page's groupTitle looks for 'state' by that
 * name to translate its values.
 */
export const invoiceGroups: readonly GroupRow[] = [
  [2, 'CRM_COMMERCIAL_PARTNER', 'commercial_partner_id'],
  [3, 'CRM_FISCAL_POSITION', 'fiscal_position_id'],
  [4, 'CRM_PAYMENT_TERM', 'payment_term_id'],
  [5, 'CRM_TYPE', 'type'],
  [6, 'CRM_COMUN_ORIGEN', 'origin'],
  [7, 'CRM_COMUN_COMPANY', 'company_id'],
  [9, 'CRM_PROOF', 'tipo_factura'],
  [10, 'CRM_COMUN_SALEPERSON', 'user_id'],
  [11, 'COMUN_STATUS', 'state'],
  [12, 'CRM_SALETEAM', 'team_id'],
  [13, 'CRM_DATE_INVOICE', 'date_invoice'],
  [14, 'CRM_DATE_DUE', 'date_due'],
];
