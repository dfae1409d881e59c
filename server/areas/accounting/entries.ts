/*
 * Declares the books, that is journals, entries and their lines, and the two buttons that move an
 * entry between draft and posted. `post` checks the entry and numbers it the first time; `cancel`
 * asks the journal and leaves the numbers, which a later `post` finds and keeps. `parts` ties the
 * lines to their entry, so they are deleted with it. Invoices and payments use `checkCancellable`
 * too, before their entry is taken out.
 */
import { today } from '../../orm/dates.ts';
import type { Declaration } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  dates,
  floats,
  many2one,
  one2many,
  ownCompany,
  selection,
  total,
  untyped,
} from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { holders, keptBy, onlyFor } from '../../orm/rights.ts';
import { button, nextNumber, refuseFor } from '../../orm/workflow.ts';
import { thread } from '../messaging/thread-fields.ts';

/**
 * Shared with the other accounting models, so another group here changes who may use taxes,
 * accounts and payment terms as well.
 */
export const keepsBooks = holders('account.group_account_invoice');

/**
 * Asks for lines first, because an entry without any has 0 on both sides and would pass as
 * balanced.
 */
function checkComplete(entry: Rec): void {
  if (!entry.many('line_ids').length) {
    refuseFor(entry, {
      es: 'el asiento no tiene apuntes contables.',
      en: 'the entry has no journal items.',
      zh: '該憑證沒有明細。',
    });
  }
  // Compares the totals of the whole entry, not line by line: 5 against 3 and 2 passes, 5 against
  // 4 is refused.
  if (entry.sum('line_ids', 'debit') !== entry.sum('line_ids', 'credit')) {
    refuseFor(entry, {
      es: 'el debe y el haber no suman lo mismo.',
      en: 'debit and credit are not the same.',
      zh: '借貸不平衡。',
    });
  }
}

/**
 * The journal decides, by `update_posted`. An entry without a journal is refused as well, since
 * nothing allows it.
 */
export function checkCancellable(entry: Rec): void {
  if (entry.one('journal_id')?.get('update_posted')) return;
  refuseFor(entry, {
    es: 'el diario no permite cancelar asientos contabilizados.',
    en: 'the journal does not allow cancelling accounted entries.',
    zh: '該日記帳不允許取消已過帳的憑證。',
  });
}

const post = button({
  from: 'draft',
  to: 'posted',
  refusal: {
    es: 'solo se puede contabilizar un asiento sin contabilizar.',
    en: 'only an entry that is not accounted can be posted.',
    zh: '只有未過帳的憑證才能過帳。',
  },
  // The check comes before the numbers, so an entry that is refused takes none.
  run: (entry) => {
    checkComplete(entry);
    // An entry that was posted before keeps its numbers.
    if (entry.get('no_comp')) return;
    // `VAR` stands in where the entry has no journal. It begins the name, with five digits after
    // the slash, as in VAR/00012, while `no_comp` counts by itself with six, as in CD-000012.
    const code = entry.one('journal_id')?.text('code') ?? 'VAR';
    entry.set({
      name: nextNumber(entry.model, 'name', `${code}/`, 5),
      no_comp: nextNumber(entry.model, 'no_comp', 'CD-', 6),
    });
  },
});

/**
 * Changes the state alone: `name` and `no_comp` stay, and by them `post` knows that the entry was
 * numbered before.
 */
const cancel = button({
  from: 'posted',
  to: 'draft',
  refusal: {
    es: 'solo se puede cancelar un asiento contabilizado.',
    en: 'only an accounted entry can be cancelled.',
    zh: '只有已過帳的憑證才能取消。',
  },
  run: checkCancellable,
});

/** The books: journals with their entries and lines. */
export const entries: Record<string, Declaration> = {
  'account.move': {
    access: onlyFor(keepsBooks),
    order: 'date desc, id desc',
    parts: 'line_ids',
    fields: allOf(
      chars('name', { initial: '/' }),
      {
        state: selection('draft posted', { initial: 'draft' }),
      },
      chars('ref tipo_comprobante no_comp other_info tipos_de_egreso narration'),
      booleans('its_template'),
      dates('date', { initial: today }),
      {
        journal_id: many2one('account.journal', { onDelete: 'restrict' }),
        company_id: ownCompany,
        currency_id: many2one('res.currency'),
        partner_id: many2one('res.partner'),
      },
      thread,
      {
        line_ids: one2many('account.move.line', 'move_id'),
        amount: total('line_ids', 'debit'),
      },
    ),
    methods: { post, button_cancel: cancel },
  },
  'account.move.line': {
    access: onlyFor(keepsBooks),
    fields: allOf(
      chars('name'),
      floats('debit credit'),
      dates('date_maturity'),
      {
        move_id: many2one('account.move'),
        account_id: many2one('account.account', { onDelete: 'restrict' }),
        company_currency_id: many2one('res.currency'),
        partner_id: many2one('res.partner'),
      },
      floats('amount_currency'),
    ),
    placeholders: { ...untyped('analytic_account_id analytic_distribution_id currency_id') },
  },
  'account.journal': {
    access: keptBy(keepsBooks),
    fields: allOf(
      chars('name code type'),
      booleans('active at_least_one_outbound at_least_one_inbound update_posted'),
      {
        company_id: many2one('res.company'),
        currency_id: many2one('res.currency'),
        default_debit_account_id: many2one('account.account'),
        default_credit_account_id: many2one('account.account'),
      },
    ),
  },
};
