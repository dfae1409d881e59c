import type { Words } from '../../../orm/env.ts';
import type { Rec } from '../../../orm/record.ts';
import { rounded } from '../../../orm/values.ts';
import { dayText, type TableDocument } from '../table-document.ts';

const PERIOD: Words = { es: 'Período', en: 'Period', zh: '期間' };
const ENTRIES: Words = { es: 'Asientos', en: 'Entries', zh: '憑證' };
const TARGETS: Record<string, Words> = {
  posted: { es: 'Solo los contabilizados', en: 'Posted ones only', zh: '僅已過帳' },
  all: { es: 'Todos, también sin contabilizar', en: 'All, drafts included', zh: '全部，含未過帳' },
};
const EMPTY: Words = {
  es: 'No hay movimientos en este período.',
  en: 'There are no movements in this period.',
  zh: '本期間沒有發生額。',
};
const UNBALANCED: Words = {
  es: 'En estos asientos el debe y el haber no suman lo mismo',
  en: 'In these entries debit and credit are not the same',
  zh: '以下憑證借貸不平衡',
};

/** One line of a journal entry, as the reports count it. */
export interface Item {
  line: Rec;
  entry: Rec;
  account: Rec;
  date: string;
}

export type Sums = [debit: number, credit: number, balance: number];

export function sumsOf(items: Item[]): Sums {
  const sum = (field: string): number => rounded(items.reduce((total, { line }) => total + line.number(field), 0));
  const [debit, credit] = [sum('debit'), sum('credit')];
  return [debit, credit, rounded(debit - credit)];
}

/** The books of the user's company, as far as a report's wizard asks for them. */
export class Books {
  readonly wizard: Rec;
  readonly from: string;
  /** By date, from the very first up to the period's end. */
  readonly upToEnd: Item[];
  readonly inPeriod: Item[];
  /** In the order of their codes. */
  readonly accounts: Rec[];
  private readonly company: Rec | undefined;

  constructor(wizard: Rec) {
    this.wizard = wizard;
    this.from = wizard.text('date_from');
    this.company = wizard.env.user?.one('company_id');
    this.upToEnd = this.entries().flatMap(itemsOf);
    this.inPeriod = this.upToEnd.filter(({ date }) => date >= this.from);
    const used = new Set(this.upToEnd.map(({ account }) => account.id));
    this.accounts = wizard.env
      .model('account.account')
      .search()
      .filter((account) => used.has(account.id) || account.get('company_id') === this.company?.id);
  }

  readonly say = (words: Words): string => this.wizard.env.say(words);

  /** A report's document, with what all of them tell: whose books, which period, which entries. */
  document(
    { title, details, tables }: Pick<TableDocument, 'title' | 'details' | 'tables'>,
    counted: Item[],
  ): TableDocument {
    const { say, wizard } = this;
    const isEmpty = !counted.some(({ date }) => date >= this.from);
    return {
      company: this.company?.name ?? '',
      title,
      details: [
        [say(PERIOD), `${dayText(this.from)} - ${dayText(wizard.text('date_to'))}`],
        [say(ENTRIES), say(TARGETS[wizard.text('target_move')])],
        ...details,
      ],
      notes: [...(isEmpty ? [say(EMPTY)] : []), ...this.unbalanced(counted)],
      tables: counted.length ? tables : [],
    };
  }

  private entries(): Rec[] {
    const { wizard } = this;
    const domain = [
      ['company_id', '=', this.company?.id ?? false],
      ['date', '<=', wizard.text('date_to')],
      ...(wizard.text('target_move') === 'posted' ? [['state', '=', 'posted']] : []),
    ];
    return wizard.env.model('account.move').search(domain, { order: 'date, id' });
  }

  /** A draft need not add up, and then the report doesn't either: it names the reason. */
  private unbalanced(counted: Item[]): string[] {
    const entries = new Map(counted.map(({ entry }) => [entry.id, entry]));
    const names = [...entries.values()].filter((entry) => sumsOf(itemsOf(entry))[2]).map(entryName);
    return names.length ? [`${this.say(UNBALANCED)}: ${names.join(', ')}`] : [];
  }
}

/** A draft has no number yet. */
export const entryName = (entry: Rec): string => (entry.name === '/' ? `*${entry.id}` : entry.name);

export const ofAccount = (items: Item[], { id }: Rec): Item[] => items.filter(({ account }) => account.id === id);

function itemsOf(entry: Rec): Item[] {
  const date = entry.text('date');
  return entry
    .many('line_ids')
    .flatMap((line) => line.many('account_id').map((account) => ({ line, entry, account, date })));
}
