/*
 * Turns a definition, with its sections and the account codes they cover, into a balance sheet or
 * a statement of movements. The function statement picks the items, up to the period's end for a
 * balance sheet or within the period otherwise, and has them arranged as Lines. A Line keeps its
 * items instead of amounts, so that periodTable and monthTables can sum the same lines for the
 * period and for single months. The sign of a section is applied only when a balance is shown.
 */
import { parseDate } from '../../../orm/dates.ts';
import type { Words } from '../../../orm/env.ts';
import type { Rec } from '../../../orm/record.ts';
import {
  ACCOUNT,
  amountColumn,
  BALANCE,
  CREDIT,
  DEBIT,
  TOTAL,
  type Row,
  type Table,
  type TableDocument,
} from '../table-document.ts';
import { ofAccount, sumsOf, type Books, type Item } from './books.ts';

const RESULT: Words = { es: 'Resultado del período', en: 'Result of the period', zh: '本期損益' };
const EARLIER: Words = { es: 'Resultados anteriores', en: 'Earlier results', zh: '以前期間損益' };
const FUNDS: Words = {
  es: 'Total de pasivos, patrimonio y resultados',
  en: 'Total of liabilities, equity and results',
  zh: '負債、權益及損益合計',
};
const MONTHLY: Words = { es: 'Comparación mensual', en: 'Monthly comparison', zh: '每月比較' };
const MONTHS: Words = { es: 'Meses con movimientos', en: 'Months with movements', zh: '有發生額的月份' };

/** So many fit beside the accounts' names. */
const MONTHS_A_TABLE = 4;

/** One row of a statement, before it is summed for the period or for a month. */
interface Line {
  name: string;
  /**
   * Kept unsummed, since monthTables filters them again for each month.
   */
  items: Item[];
  /** -1 shows a credit balance as a positive amount. */
  sign: number;
  style?: Row['style'];
}

/**
 * A sign of 0 or none counts as 1, so that no balance is multiplied away.
 */
const signOf = (definition: Rec): number => definition.number('sign') || 1;

function covers(definition: Rec, account: Rec): boolean {
  const codes = definition.text('account_codes').match(/\S+/g) ?? [];
  return codes.some((code) => account.text('code').startsWith(code));
}

/** A definition without children is its own only section. */
function sectionsOf(definition: Rec): Rec[] {
  const children = definition.many('children_ids');
  return children.length ? children : [definition];
}

/**
 * An item is taken once, even if several sections cover its account.
 */
const within = (sections: Rec[], items: Item[]): Item[] =>
  items.filter(({ account }) => sections.some((section) => covers(section, account)));

/**
 * Accounts without items are dropped here, while the heading of their section stays and shows 0.
 */
function accountLines({ accounts }: Books, section: Rec, items: Item[]): Line[] {
  return accounts
    .filter((account) => covers(section, account))
    .map((account) => ({ name: account.name, items: ofAccount(items, account), sign: signOf(section) }))
    .filter((line) => line.items.length);
}

const sectionLines = (books: Books, section: Rec, items: Item[]): Line[] => [
  { name: section.name, items: within([section], items), sign: signOf(section), style: 'heading' },
  ...accountLines(books, section, items),
];

/** What has moved in the period. Several sections end in their result. */
function movementLines(books: Books, definition: Rec, items: Item[]): Line[] {
  const sections = definition.many('children_ids');
  const lines = sections.length
    ? sections.flatMap((section) => sectionLines(books, section, items))
    : accountLines(books, definition, items);
  // The total sums the items given, not the lines above, so an account that two sections cover
  // still counts once.
  return [
    ...lines,
    { name: books.say(sections.length ? RESULT : TOTAL), items, sign: signOf(definition), style: 'total' },
  ];
}

/** What stands at the period's end. The accounts of no section are income and expenses, whose result balances it. */
function balanceSheetLines(books: Books, definition: Rec, items: Item[]): Line[] {
  const { say, from } = books;
  const sections = sectionsOf(definition);
  // What no section covers ends up in the results. An account whose code is missing from the
  // sections therefore moves there instead of vanishing, and the sheet still balances.
  const results = items.filter(({ account }) => !sections.some((section) => covers(section, account)));
  // A negative sign marks the sections on the side of liabilities and equity.
  const funds = within(
    sections.filter((section) => signOf(section) < 0),
    items,
  );
  // Over balanced entries all items sum to 0, so the assets equal the rest with its sign turned.
  // With credit balances of 1,000, 120, 50 and 180, the last line shows 1,350, as much as the
  // assets.
  return [
    ...sections.flatMap((section) => sectionLines(books, section, items)),
    { name: say(EARLIER), items: results.filter(({ date }) => date < from), sign: -1, style: 'heading' },
    { name: say(RESULT), items: results.filter(({ date }) => date >= from), sign: -1, style: 'heading' },
    { name: say(FUNDS), items: [...funds, ...results], sign: -1, style: 'total' },
  ];
}

function periodTable({ say, wizard }: Books, lines: Line[]): Table {
  // Headings and cells are cut at the same place, 0 for all three amounts or 2 for the balance
  // alone, so they stay in line.
  const first = wizard.get('debit_credit') ? 0 : 2;
  return {
    columns: [{ heading: say(ACCOUNT) }, ...[DEBIT, CREDIT, BALANCE].slice(first).map(say).map(amountColumn)],
    rows: lines.map(({ name, items, sign, style }) => {
      // Debit and credit stay as booked and only the balance is turned: 120 and 300 give -180,
      // which a sign of -1 shows as 180.
      const [debit, credit, balance] = sumsOf(items);
      return { cells: [name, ...[debit, credit, sign * balance].slice(first)], style };
    }),
  };
}

const monthOf = ({ date }: Item): string => date.slice(0, 7);

/** The same lines month by month: what moved in each, or what stood at its end. */
function monthTables({ say, wizard, from }: Books, lines: Line[], isStanding: boolean): Table[] {
  // Only movements in the period make a month, so a balance sheet doesn't list the months before
  // it, and months without movements are skipped.
  const moved = lines.flatMap(({ items }) => items).filter(({ date }) => date >= from);
  // An item can stand in several lines, such as a heading and its account; the Set keeps its month
  // once. As year-month texts they sort by time.
  const months = [...new Set(moved.map(monthOf))].sort();
  const names = new Intl.DateTimeFormat(wizard.env.language, { month: 'short', year: 'numeric', timeZone: 'UTC' });
  // For a balance sheet a month takes in everything before it too, so items from before the period
  // count in each column.
  const amount = ({ items, sign }: Line, month: string): number =>
    sign * sumsOf(items.filter((item) => (isStanding ? monthOf(item) <= month : monthOf(item) === month)))[2];
  const tables: Table[] = [];
  // splice takes the shown months out of the list, which ends the loop: nine months make tables of
  // 4, 4 and 1. Without months there is no table.
  while (months.length) {
    const shown = months.splice(0, MONTHS_A_TABLE);
    tables.push({
      columns: [
        { heading: say(MONTHLY) },
        ...shown.map((month) => amountColumn(names.format(parseDate(`${month}-01`)))),
      ],
      rows: lines.map((line) => ({
        cells: [line.name, ...shown.map((month) => amount(line, month))],
        style: line.style,
      })),
    });
  }
  return tables;
}

/** The report that follows a definition: the balance sheet, profit and loss, or one of the company's own. */
export function statement(books: Books): TableDocument {
  const { say, wizard } = books;
  const [definition] = wizard.many('account_report_id');
  const isStanding = !!definition.get('is_balance_sheet');
  // A balance sheet needs the items before the period as well. Any other report leaves out items
  // that its sections don't cover, and so do its total and its notes.
  const items = isStanding ? books.upToEnd : within(sectionsOf(definition), books.inPeriod);
  const lines = (isStanding ? balanceSheetLines : movementLines)(books, definition, items);
  const isMonthly = wizard.get('monthly_comparison');
  // The items go along for the notes. A balance sheet with earlier items only gets the note on an
  // empty period and still shows its tables.
  return books.document(
    {
      title: definition.name,
      details: isMonthly ? [[say(MONTHLY), say(MONTHS)]] : [],
      tables: [periodTable(books, lines), ...(isMonthly ? monthTables(books, lines, isStanding) : [])],
    },
    items,
  );
}
