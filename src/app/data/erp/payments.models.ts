import type { Pair, Text } from '@core/server/types';
import { names } from '../names';

/** A payment in a list. */
export interface PaymentRow {
  id: number;
  name: Text;
  state: Text;
  partner_id: Pair;
  journal_id: Pair;
  payment_date: Text;
  amount: number;
}

/** What a payment's view and form read. */
export interface Payment extends PaymentRow {
  payment_type: 'inbound' | 'outbound' | 'transfer';
  communication: Text;
  advance_ok: boolean;
  advance_account_id: Pair;
  payment_transaction_id: Pair;
  observation: Text;
}

/** It stands in the books, and its entry there follows no later change. */
export const isBooked = ({ state }: { state?: Text }): boolean =>
  !!state && ['posted', 'sent', 'reconciled'].includes(state);

/** The context keys that tell the server whose payment it is, and which way the money goes. */
export const paymentContexts = {
  sales: { default_partner_type: 'customer', default_payment_type: 'inbound' },
  purchases: { default_partner_type: 'supplier', default_payment_type: 'outbound' },
} as const;

export const paymentListModel = names('payment_date name journal_id partner_id amount state');

export const paymentViewModel = names(`
  approvals_ids payment_type payment_date name journal_id payment_method_id payment_transaction_id advance_account_id
  partner_id amount company_id state currency_id partner_type tipos_de_egreso advance_ok observation communication
`);

export const paymentEditModel = names(`
  partner_id journal_id amount payment_date tipos_de_egreso communication advance_ok advance_account_id
  payment_transaction_id observation
`);

export const paymentDefaultGetModel = names(`
  comprobante_id approvals_ids communication journal_type currency_id partner_id id payment_method_id bank_transfer_id
  payment_date tipos_de_egreso approval_count advance_account_id company_id state bank_check_id has_invoices
  partner_type move_line_ids payment_transaction_id advance_ok name observation hide_payment_method payment_method_code
  destination_journal_id journal_id amount payment_type
`);
