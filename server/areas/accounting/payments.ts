/*
 * Declares payments and carries them from draft into the books and out again. Posting numbers the
 * payment, books an entry of two items and spreads the amount over the linked invoices; cancelling
 * spreads it back and removes the entry. The state moves by those two buttons alone, since `guard`
 * turns away other writes that would change it. The invoices' `residual` is shared with the
 * invoice workflow, which refuses to cancel an invoice while a payment in one of the `BOOKED`
 * states is linked to it.
 */
import { keepsContacts } from '../../base/people.ts';
import { today } from '../../orm/dates.ts';
import type { Declaration } from '../../orm/declaration.ts';
import type { Env, Words } from '../../orm/env.ts';
import { ValidationError } from '../../orm/errors.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  dates,
  emptyLists,
  floats,
  htmls,
  integers,
  many2many,
  many2one,
  ownCompany,
  selection,
  untyped,
} from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { keptBy } from '../../orm/rights.ts';
import { toId, type Value, type Values } from '../../orm/values.ts';
import { button, differs, nextNumber, refuseFor } from '../../orm/workflow.ts';
import { thread } from '../messaging/thread-fields.ts';
import { cents } from './amounts.ts';
import { book, partnersAccount, unbook, type Voucher } from './booking.ts';
import { keepsBooks } from './entries.ts';

/** The states in which a payment stands in the books. */
export const BOOKED = ['posted', 'sent', 'reconciled'];

/** What each direction does to the books. `way` is 1 where the journal's account is debited. */
const DIRECTIONS: Record<string, { way: 1 | -1; series: string; voucher: Voucher }> = {
  inbound: { way: 1, series: 'CI', voucher: ['Comprobante de ingreso', 'CI-'] },
  outbound: { way: -1, series: 'CE', voucher: ['Comprobante de egreso', 'CE-'] },
  transfer: { way: -1, series: 'TR', voucher: ['Diario', 'CD-'] },
};
/** All else may be written past the draft, too: its entry in the books stays as it was. */
const FIXED_ONCE_POSTED = ['advance_ok', 'advance_account_id'];

/**
 * Serves as the name until posting puts a number in its place.
 */
const UNNUMBERED: Words = { es: 'Pago en borrador', en: 'Draft Payment', zh: '付款草稿' };
const NOT_POSITIVE: Words = {
  es: 'El monto del pago debe ser mayor que cero.',
  en: 'The amount of a payment must be above zero.',
  zh: '付款金額必須大於零。',
};
const NO_ACCOUNT: Words = {
  es: 'Un anticipo necesita su cuenta.',
  en: 'An advance needs its account.',
  zh: '預付款必須指定科目。',
};
const NO_DRAFT: Words = {
  es: 'ya no es un borrador: no se puede eliminar, ni cambiar su anticipo.',
  en: 'it is no longer a draft: it cannot be deleted, nor its advance changed.',
  zh: '已不是草稿，不能刪除，也不能更改預付款。',
};
const BY_BUTTON: Words = {
  es: 'el estado solo cambia al confirmar o cancelar el pago.',
  en: 'the state changes only by confirming or cancelling the payment.',
  zh: '只能通過確認或取消付款來更改狀態。',
};

/**
 * Gives false without a user, a company or a currency. It is both the initial currency of a
 * payment and the fallback for a journal that has none.
 */
const ownCurrency = (env: Env): Value => env.user?.one('company_id')?.get('currency_id') ?? false;

function checkSound(payment: Rec): void {
  // Zero and negative amounts are both refused: the direction comes from `payment_type`, not from
  // a sign.
  if (payment.number('amount') <= 0) throw new ValidationError(payment.env.say(NOT_POSITIVE));
  if (payment.get('advance_ok') && !payment.get('advance_account_id')) {
    throw new ValidationError(payment.env.say(NO_ACCOUNT));
  }
}

/**
 * Weighs a change before it is stored: `payment` still has its old values, except on create, where
 * it has the new ones. The buttons write through `set`, which doesn't pass here, or `cancel` could
 * not change the state.
 */
const guard: Declaration['guard'] = (payment, act, values) => {
  const isDraft = payment.get('state') === 'draft';
  // A field missing from `values` doesn't count as changed, so writing just the amount of a posted
  // payment passes.
  if (act === 'create' ? !isDraft : differs(payment, 'state', values['state'])) refuseFor(payment, BY_BUTTON);
  const isChange = act === 'unlink' || FIXED_ONCE_POSTED.some((name) => differs(payment, name, values[name]));
  if (isChange && !isDraft) refuseFor(payment, NO_DRAFT);
};

/** What a form is told once a journal is chosen. */
function journalOffer({ journal_id }: Values, env: Env): Values {
  const journal = env.record('account.journal', toId(journal_id) ?? 0);
  return { currency_id: journal?.get('currency_id') || ownCurrency(env) };
}

/**
 * The same account serves for money in and money out; false tells `post` that there is none.
 */
const accountOf = (journal?: Rec): Value => journal?.get('default_debit_account_id') ?? false;

function counterpart(payment: Rec): Value {
  // The order matters: a transfer goes to the other journal's account even when it is marked as an
  // advance, and an advance takes its own account before the partner's is looked up.
  if (payment.get('payment_type') === 'transfer') return accountOf(payment.one('destination_journal_id'));
  if (payment.get('advance_ok')) return payment.get('advance_account_id');
  return partnersAccount(payment, payment.get('partner_type') === 'customer');
}

/** Spreads the amount over the payment's invoices, one after the other: it settles them, or opens them again. */
function spread(payment: Rec, way: 'settle' | 'reopen'): void {
  // Settling 100 over dues of 60 and 70 pays the first and leaves 30 on the second. Reopening the
  // same 100 gives 60 back to the first and 40 to the second, which then owes 70 again.
  let left = payment.number('amount');
  for (const invoice of payment.many('invoice_ids')) {
    // Cancelled invoices must be skipped: their residual is 0, which would turn them into 'paid'
    // when settling. Paid ones must not be, since reopening has to reach them.
    if (!['open', 'paid'].includes(invoice.text('state'))) continue;
    const due = invoice.number('residual');
    // Takes no more than is due or, on the way back, than has been paid so far, which keeps the
    // residual between 0 and the total.
    const share = Math.min(left, way === 'settle' ? due : invoice.number('amount_total') - due);
    // The next line takes any remainder other than 0 as unpaid, so floating-point noise has to go:
    // 0.3 - 0.1 is 0.19999999999999998 unrounded.
    const residual = cents(way === 'settle' ? due - share : due + share);
    invoice.set({ residual, state: residual ? 'open' : 'paid', reconciled: !residual });
    left -= share;
  }
}

export function bookPayment(payment: Rec): void {
  const { way, voucher } = DIRECTIONS[payment.text('payment_type')];
  const journal = payment.one('journal_id');
  const name = payment.text('name');
  // Rounded once for both items, so that they cancel out. An inbound 80 gives 80 on the journal's
  // account and -80 on the counterpart; an outbound 80 gives the reverse.
  const amount = way * cents(payment.number('amount'));
  // The entry is numbered in a series of its journal, the code and a slash before five digits,
  // while the payment's own number goes into `ref`.
  book(payment, {
    name: nextNumber(payment.env.model('account.move'), 'name', `${journal?.text('code')}/`, 5),
    ref: name,
    date: payment.get('payment_date'),
    voucher,
    items: [
      [accountOf(journal), name, amount],
      [counterpart(payment), payment.text('communication') || name, -amount],
    ],
  });
}

const post = button({
  from: 'draft',
  to: 'posted',
  refusal: {
    es: 'solo se puede confirmar un pago en borrador.',
    en: 'only a draft payment can be confirmed.',
    zh: '只有草稿付款才能確認。',
  },
  run: (payment) => {
    // Checked before a number is taken. A transfer whose destination journal is missing or has no
    // account ends here too.
    if (!accountOf(payment.one('journal_id')) || !counterpart(payment)) {
      refuseFor(payment, {
        es: 'el diario no tiene cuenta.',
        en: 'the journal has no account.',
        zh: '該日記帳沒有科目。',
      });
    }
    const { series } = DIRECTIONS[payment.text('payment_type')];
    // Has to come before the booking, which reads the name for the entry's `ref` and its items. An
    // outbound payment gets CE and six digits, such as CE000547.
    payment.set({ name: nextNumber(payment.model, 'name', series, 6) });
    bookPayment(payment);
    spread(payment, 'settle');
  },
});

/**
 * There is no `to`, so `run` writes the state itself, after it has read the old one. A cancelled
 * payment isn't accepted, so a second press can't give the amount back again.
 */
const cancel = button({
  from: ['draft', ...BOOKED],
  refusal: { es: 'el pago ya está cancelado.', en: 'the payment is cancelled already.', zh: '該付款已取消。' },
  run: (payment) => {
    // A draft has taken nothing off its invoices, so it has nothing to give back.
    if (payment.get('state') !== 'draft') spread(payment, 'reopen');
    unbook(payment);
    payment.set({ state: 'cancelled' });
  },
});

/** Payments from customers and to vendors. */
export const payments: Record<string, Declaration> = {
  'account.payment': {
    access: { ...keptBy(keepsBooks), read: keepsContacts },
    order: 'payment_date desc, id desc',
    fields: allOf(
      chars('name', { initial: (env) => env.say(UNNUMBERED) }),
      {
        state: selection('draft posted sent reconciled cancelled', { initial: 'draft' }),
        payment_type: selection('inbound outbound transfer', { required: true }),
        partner_type: selection('customer supplier'),
      },
      chars('communication tipos_de_egreso'),
      htmls('observation'),
      booleans('advance_ok hide_payment_method'),
      floats('amount'),
      dates('payment_date', { initial: today, required: true }),
      {
        partner_id: many2one('res.partner', { onDelete: 'restrict' }),
        journal_id: many2one('account.journal', { required: true }),
        payment_method_id: many2one('account.payment.method'),
        invoice_ids: many2many('account.invoice'),
        move_id: many2one('account.move'),
        company_id: ownCompany,
        currency_id: many2one('res.currency', { initial: ownCurrency }),
        payment_transaction_id: many2one('payment.transaction'),
        advance_account_id: many2one('account.account'),
        destination_journal_id: many2one('account.journal'),
      },
      integers('approval_count'),
      thread,
      {
        journal_type: computed('char', (payment) => payment.one('journal_id')?.text('type') ?? ''),
        payment_method_code: computed('char', (payment) => payment.one('payment_method_id')?.text('code') ?? ''),
        has_invoices: computed('boolean', (payment) => payment.many('invoice_ids').length > 0),
      },
    ),
    placeholders: {
      ...untyped('comprobante_id bank_transfer_id bank_check_id'),
      ...emptyLists('approvals_ids move_line_ids'),
    },
    changes: { journal_id: journalOffer },
    saved: checkSound,
    guard,
    methods: { post, cancel },
  },
};
