/*
 * Builds the trial balance and the general ledger as table documents from the items that Books has
 * gathered. Both pass their items through byAccount, which groups them by account, drops accounts
 * as the wizard's display_account says and adds up those left. The ledger first narrows the items
 * to the chosen journals and sorts them, because ledgerRows computes its running balance in the
 * order in which it gets them. Both then hand their table and the items they counted to
 * books.document, which adds the period and the notes.
 */
import type { Words } from '../../../orm/env.ts';
import type { Rec } from '../../../orm/record.ts';
import { rounded, toIds } from '../../../orm/values.ts';
import {
  ACCOUNT,
  amountColumn,
  BALANCE,
  CREDIT,
  DATE,
  dayText,
  DEBIT,
  DESCRIPTION,
  JOURNAL,
  PARTNER,
  TOTAL,
  type Column,
  type Row,
  type TableDocument,
} from '../table-document.ts';
import { entryName, ofAccount, sumsOf, type Books, type Item } from './books.ts';

const TRIAL_BALANCE: Words = { es: 'Balance de comprobación', en: 'Trial balance', zh: '試算表' };
const LEDGER: Words = { es: 'Libro mayor', en: 'General ledger', zh: '總分類帳' };
const ACCOUNTS: Words = { es: 'Cuentas', en: 'Accounts', zh: '科目' };
const JOURNALS: Words = { es: 'Diarios', en: 'Journals', zh: '日記帳' };
const ENTRY: Words = { es: 'Asiento', en: 'Entry', zh: '憑證' };
const ORDER: Words = { es: 'Orden', en: 'Order', zh: '排序' };

/**
 * What `shows` returns is only tested for truth, so a count or a balance of 0 hides the account.
 * The keys have to match the codes of the wizard's display_account.
 */
const DISPLAYS: Record<string, { words: Words; shows: (items: Item[]) => unknown }> = {
  all: { words: { es: 'Todas', en: 'All', zh: '全部' }, shows: () => true },
  movement: { words: { es: 'Con movimientos', en: 'With movements', zh: '有發生額' }, shows: (items) => items.length },
  not_zero: {
    words: { es: 'Con saldo distinto de 0', en: 'With a balance other than 0', zh: '餘額不為 0' },
    // An account with 300 debit and 300 credit has a balance of 0 and is left out, although it has
    // moved.
    shows: (items) => sumsOf(items)[2],
  },
};

const journalOf = ({ entry }: Item): string => entry.one('journal_id')?.text('code') ?? '';
/**
 * A partner on the line goes before the one on the entry; without either the text is empty, which
 * ledgerRows then filters out.
 */
const partnerOf = ({ line, entry }: Item): string => (line.one('partner_id') ?? entry.one('partner_id'))?.name ?? '';

/** The items come by date, and keep that order where nothing else decides. */
const ORDERS: Record<string, { words: Words; compare: (a: Item, b: Item) => number }> = {
  sort_date: { words: DATE, compare: () => 0 },
  sort_journal_partner: {
    words: { es: 'Diario y empresa', en: 'Journal and company', zh: '日記帳與公司' },
    // Equal journal codes compare as 0, and only then do the partners decide.
    compare: (a, b) => journalOf(a).localeCompare(journalOf(b)) || partnerOf(a).localeCompare(partnerOf(b)),
  },
};

/** What both reports share: the accounts that the wizard asks for, the words for that choice, and their total. */
function byAccount({ wizard, accounts, say }: Books, items: Item[]) {
  const { words, shows } = DISPLAYS[wizard.text('display_account')];
  const shown = accounts
    .map((account) => ({ account, own: ofAccount(items, account) }))
    .filter(({ own }) => shows(own));
  // The total covers the shown accounts alone. With not_zero its debit and credit can be lower
  // than those of the whole period, while its balance loses nothing but zeros.
  return {
    shown,
    detail: [say(ACCOUNTS), say(words)] as [string, string],
    amountColumns: [DEBIT, CREDIT, BALANCE].map(say).map(amountColumn),
    total: sumsOf(shown.flatMap(({ own }) => own)),
  };
}

/** Debit, credit and balance of each account in the period. */
export function trialBalance(books: Books): TableDocument {
  // The document gets all items of the period, not just those of shown accounts, so its notes also
  // name an unbalanced entry whose accounts are hidden.
  const { say, inPeriod } = books;
  const { shown, detail, amountColumns, total } = byAccount(books, inPeriod);
  const rows: Row[] = [
    ...shown.map(({ account, own }) => ({ cells: [account.name, ...sumsOf(own)] })),
    { cells: [say(TOTAL), ...total], style: 'total' },
  ];
  const columns = [{ heading: say(ACCOUNT) }, ...amountColumns];
  return books.document({ title: say(TRIAL_BALANCE), details: [detail], tables: [{ columns, rows }] }, inPeriod);
}

/** Every line of the chosen journals in the period, account by account, with a running balance. */
export function generalLedger(books: Books): TableDocument {
  const { say, wizard } = books;
  const journals = wizard.many('journal_ids');
  const order = ORDERS[wizard.text('sortby')];
  const chosen = toIds(wizard.get('journal_ids'));
  // The filter makes a new array, so sorting it in place leaves the order of books.inPeriod alone.
  const items = books.inPeriod.filter(({ entry }) => chosen.includes(entry.number('journal_id'))).sort(order.compare);
  const { shown, detail, amountColumns, total } = byAccount(books, items);
  const columns: Column[] = [
    { heading: say(DATE), width: 47 },
    { heading: say(JOURNAL), width: 30 },
    { heading: say(ENTRY), width: 82 },
    { heading: `${say(PARTNER)} / ${say(DESCRIPTION)}` },
    ...amountColumns.map((column) => ({ ...column, width: 52 })),
  ];
  const rows: Row[] = [
    ...shown.flatMap(({ account, own }) => ledgerRows(account, own)),
    { cells: [say(TOTAL), '', '', '', ...total], style: 'total' },
  ];
  const details: TableDocument['details'] = [
    detail,
    [say(ORDER), say(order.words)],
    [say(JOURNALS), journals.map((journal) => `${journal.name} (${journal.text('code')})`).join(', ')],
  ];
  return books.document({ title: say(LEDGER), details, tables: [{ columns, rows }] }, items);
}

function ledgerRows(account: Rec, items: Item[]): Row[] {
  // Begins at 0 with the first item given, so movements before the period are not in it. A debit
  // of 300 and then a credit of 300 give 300 and 0; sorted the other way round they give -300 and
  // 0.
  let balance = 0;
  const lines = items.map((item): Row => {
    const [debit, credit, change] = sumsOf([item]);
    balance = rounded(balance + change);
    const about = [partnerOf(item), item.line.name].filter(Boolean).join(' / ');
    return { cells: [dayText(item.date), journalOf(item), entryName(item.entry), about, debit, credit, balance] };
  });
  // The three empty cells keep the sums under the amount columns, past journal, entry and
  // description.
  return [{ cells: [account.name, '', '', '', ...sumsOf(items)], style: 'heading' }, ...lines];
}
