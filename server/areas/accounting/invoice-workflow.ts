/*
 * Moves an invoice between draft, open and cancelled, and builds the entry that it leaves in the
 * books. Validating checks the invoice, settles its number and dates, writes them on the record
 * and only then books it, because the entry is read back from those fields. Cancelling takes the
 * entry out again but leaves `move_name`, from which a later validation restores the number. The
 * table of types decides the side, the voucher and the numbering.
 */
import { dateText, parseDate, today } from '../../orm/dates.ts';
import type { Method } from '../../orm/declaration.ts';
import type { Rec } from '../../orm/record.ts';
import { button, nextNumber, refuseFor } from '../../orm/workflow.ts';
import { book, firstOf, partnersAccount, unbook, type Item, type Voucher } from './booking.ts';
import { BOOKED } from './payments.ts';

/** What each type of invoice does to the books. `way` is 1 where the partner's account is debited. */
const TYPES: Record<string, { way: 1 | -1; voucher: Voucher; series?: string }> = {
  out_invoice: { way: 1, voucher: ['Factura de venta', 'FV-'] },
  out_refund: { way: -1, voucher: ['Nota de crédito', 'NC-'] },
  in_invoice: { way: -1, voucher: ['Factura de compra', 'FC-'], series: 'FACC/' },
  in_refund: { way: 1, voucher: ['Nota de crédito', 'NC-'], series: 'NCRC/' },
};
const SALES_TAX_ACCOUNT = '2.1.04.01';
const PURCHASE_TAX_ACCOUNT = '1.1.04.01';

/**
 * A type that the table lacks is treated as a customer invoice, so callers need no check for
 * undefined.
 */
const typeOf = (invoice: Rec) => TYPES[invoice.text('type')] ?? TYPES['out_invoice'];

/** A customer's document bears its emission point, before a count that all points share. */
function numberFor(invoice: Rec): string {
  const { series } = typeOf(invoice);
  if (series) return nextNumber(invoice.model, 'move_name', series, 5);
  // Only the last nine characters count, so the points share one sequence per type: after
  // 001-001-000001218 the point 001-003 gets 001-003-000001219. A missing or unreadable number
  // counts as 0. Cancelled invoices keep their `move_name` and so their place in the count.
  const highest = invoice.model.table
    .where('type', invoice.get('type'))
    .reduce((most, row) => Math.max(most, Number(String(row['move_name']).slice(-9)) || 0), 0);
  return `${invoice.one('emision_point_id')?.text('code') || '001-001'}-${String(highest + 1).padStart(9, '0')}`;
}

function dueDate(invoice: Rec, date: string): string {
  const term = invoice.one('payment_term_id');
  if (!term) return invoice.text('date_due') || date;
  const due = parseDate(date);
  // Days past the end of a month roll over: 20 January plus 15 days is 4 February.
  due.setUTCDate(due.getUTCDate() + term.number('days'));
  // Day 0 of the next month is the last day of this one, so 4 February becomes the end of
  // February.
  if (term.get('end_of_month')) due.setUTCMonth(due.getUTCMonth() + 1, 0);
  return dateText(due);
}

function itemsOf(invoice: Rec): Item[] {
  const { way } = typeOf(invoice);
  const isSale = invoice.text('type').startsWith('out_');
  const taxes = firstOf(invoice, 'account.account', ['code', '=', isSale ? SALES_TAX_ACCOUNT : PURCHASE_TAX_ACCOUNT]);
  const partners = invoice.get('account_id') || partnersAccount(invoice, isSale);
  // Positive amounts are debits, negative ones credits. A sale of 100 with 12 of tax gives 112,
  // -100 and -12, which add up to zero as long as the total is the lines plus the tax.
  return [
    [partners, invoice.text('number'), way * invoice.number('amount_total')],
    ...invoice
      .many('invoice_line_ids')
      .map((line): Item => [line.get('account_id'), line.text('name'), -way * line.number('price_subtotal')]),
    [taxes, 'IVA', -way * invoice.number('amount_tax')],
  ];
}

export function bookInvoice(invoice: Rec): void {
  const name = invoice.text('number');
  book(invoice, {
    name,
    ref: invoice.text('reference') || name,
    date: invoice.get('date_invoice'),
    voucher: typeOf(invoice).voucher,
    items: itemsOf(invoice),
  });
}

function checkComplete(invoice: Rec): void {
  const lines = invoice.many('invoice_line_ids');
  if (!lines.length) {
    refuseFor(invoice, {
      es: 'la factura no tiene líneas.',
      en: 'the invoice has no lines.',
      zh: '該發票沒有明細行。',
    });
  }
  if (!invoice.get('partner_id') || !invoice.get('journal_id') || lines.some((line) => !line.get('account_id'))) {
    refuseFor(invoice, {
      es: 'falta el cliente o proveedor, el diario o la cuenta de una línea.',
      en: 'the partner, the journal or the account of a line is missing.',
      zh: '缺少客戶或供應商、日記帳或明細行的科目。',
    });
  }
}

const validate = button({
  from: 'draft',
  to: 'open',
  refusal: {
    es: 'solo se puede validar una factura en borrador.',
    en: 'only a draft invoice can be validated.',
    zh: '只有草稿發票才能驗證。',
  },
  run: (invoice) => {
    // Comes before the first write, so a refused invoice uses up no number.
    checkComplete(invoice);
    // An invoice that was validated before gets its number back.
    const number = invoice.text('move_name') || numberFor(invoice);
    // A date already on the invoice stays, also when it is validated again after a reset.
    const date = invoice.text('date_invoice') || today(invoice.env);
    invoice.set({
      number,
      move_name: number,
      date_invoice: date,
      date_due: dueDate(invoice, date),
      residual: invoice.get('amount_total'),
    });
    bookInvoice(invoice);
  },
});

const cancel = button({
  from: 'draft proforma proforma2 open',
  to: 'cancel',
  refusal: {
    es: 'no se puede anular una factura pagada o ya anulada.',
    en: 'an invoice that is paid or already cancelled cannot be cancelled.',
    zh: '已付款或已取消的發票不能取消。',
  },
  run: (invoice) => {
    // Draft and cancelled payments don't stand in the way, as neither has an entry in the books.
    const matched = [
      ['invoice_ids', 'in', [invoice.id]],
      ['state', 'in', BOOKED],
    ];
    if (invoice.env.model('account.payment').search(matched).length) {
      refuseFor(invoice, {
        es: 'cancele primero los pagos de la factura.',
        en: 'cancel the payments of the invoice first.',
        zh: '請先取消該發票的付款。',
      });
    }
    unbook(invoice);
    invoice.set({ number: false, residual: 0 });
  },
});

/**
 * Needs no `run`: cancelling has already undone the entry, and the date and `move_name` wait for
 * the next validation.
 */
const reset = button({
  from: 'cancel',
  to: 'draft',
  refusal: {
    es: 'solo una factura anulada puede volver a borrador.',
    en: 'only a cancelled invoice can be reset to draft.',
    zh: '只有已取消的發票才能重置為草稿。',
  },
});

/** The buttons of an invoice. */
export const invoiceWorkflow: Record<string, Method> = {
  action_invoice_open: validate,
  budget_invoice_open: validate,
  action_invoice_cancel: cancel,
  action_invoice_draft: reset,
};
