import type { Rec } from '../../orm/record.ts';
import type { Value } from '../../orm/values.ts';
import { nextNumber } from '../../orm/workflow.ts';
import { checkCancellable } from './entries.ts';

/** An amount on an account: a debit when positive, a credit when negative. */
export type Item = readonly [account: Value, name: string, amount: number];

/** A kind of voucher: its name, and what its numbers begin with. */
export type Voucher = readonly [name: string, prefix: string];

interface Entry {
  name: string;
  ref: string;
  date: Value;
  voucher: Voucher;
  items: readonly Item[];
}

/** The first journal or account of a kind: that of the record's company, or else anybody's. */
export function firstOf(owner: Rec, model: string, term: Value[]): Value {
  const found = owner.env.trust().model(model).search([term]);
  return (found.find((record) => record.get('company_id') === owner.get('company_id')) ?? found[0])?.id ?? false;
}

/** The account of what customers owe, or of what vendors are owed. */
export const partnersAccount = (document: Rec, isCustomer: boolean): Value =>
  firstOf(document, 'account.account', ['internal_type', '=', isCustomer ? 'receivable' : 'payable']);

/** Posts the entry of an invoice or a payment, in its journal. */
export function book(document: Rec, { name, ref, date, voucher: [kind, prefix], items }: Entry): void {
  const moves = document.env.trust().model('account.move');
  const [partner_id, currency_id] = [document.get('partner_id'), document.get('currency_id')];
  const line = ([account_id, name, amount]: Item) => ({
    account_id,
    name,
    partner_id,
    debit: Math.max(amount, 0),
    credit: Math.max(-amount, 0),
    date_maturity: document.get('date_due') || date,
    company_currency_id: currency_id,
  });
  const entry = moves.create({
    name,
    ref,
    date,
    partner_id,
    currency_id,
    state: 'posted',
    journal_id: document.get('journal_id'),
    company_id: document.get('company_id'),
    tipo_comprobante: kind,
    no_comp: nextNumber(moves, 'no_comp', prefix, 6),
    line_ids: items.filter(([, , amount]) => amount).map((item) => [0, false, line(item)]),
  });
  document.set({ move_id: entry.id });
}

/** Takes that entry out of the books. */
export function unbook(document: Rec): void {
  const entry = document.one('move_id');
  if (!entry) return;
  checkCancellable(entry);
  document.env.trust().model('account.move').unlink(entry.id);
}
