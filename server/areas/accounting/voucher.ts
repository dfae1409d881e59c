import { escaped } from '../../http/html.ts';
import { Download, type Exchange } from '../../http/routes.ts';
import type { Words } from '../../orm/env.ts';
import type { Rec } from '../../orm/record.ts';
import { toId } from '../../orm/values.ts';
import { HEIGHT, MARGIN, pdf, WIDTH, type Page, type Writing } from './pdf.ts';

const TITLE: Words = { es: 'Comprobante de diario', en: 'Daily voucher', zh: '记账凭证' };
const DATE: Words = { es: 'Fecha', en: 'Date', zh: '日期' };
const JOURNAL: Words = { es: 'Diario', en: 'Journal', zh: '日记账' };
const PARTNER: Words = { es: 'Empresa', en: 'Company', zh: '公司' };
const REFERENCE: Words = { es: 'Referencia', en: 'Reference', zh: '参考' };
const NUMBER: Words = { es: 'Nro. de comprobante', en: 'Voucher number', zh: '凭证号' };
const HEADINGS: Words[] = [
  { es: 'Cuenta', en: 'Account', zh: '科目' },
  { es: 'Detalle', en: 'Description', zh: '摘要' },
  { es: 'Debe', en: 'Debit', zh: '借方' },
  { es: 'Haber', en: 'Credit', zh: '贷方' },
];
const NOT_FOUND: Words = {
  es: 'El comprobante no existe.',
  en: 'There is no such voucher.',
  zh: '该凭证不存在。',
};

const COLUMNS = [
  { x: MARGIN, width: 168 },
  { x: 224, width: 182 },
  { x: 414, width: 62 },
  { x: 484, width: 63 },
];
const ROW = 17;
const TABLE = 222;
const ROWS = Math.floor((HEIGHT - MARGIN - TABLE) / ROW) - 1;

const money = (amount: number): string => amount.toLocaleString('en-US', { minimumFractionDigits: 2 });
const day = (date: string): string => date.split('-').reverse().join('/');

const row = (texts: string[], index: number, isBold = false): Writing[] =>
  texts.map((text, column) => ({
    ...COLUMNS[column],
    text,
    y: TABLE + index * ROW,
    isBold,
    isRight: column > 1,
  }));

function head(entry: Rec): Writing[] {
  const say = (words: Words): string => entry.env.say(words);
  const details: [Words, string][] = [
    [DATE, day(entry.text('date'))],
    [JOURNAL, entry.one('journal_id')?.name ?? ''],
    [PARTNER, entry.one('partner_id')?.name ?? ''],
    [REFERENCE, entry.text('ref')],
    [NUMBER, entry.text('no_comp')],
  ];
  const line = { x: MARGIN, width: WIDTH - 2 * MARGIN };
  return [
    { ...line, y: 60, text: entry.one('company_id')?.name ?? '' },
    { ...line, y: 86, size: 18, isBold: true, text: `${say(TITLE)} ${entry.name}` },
    ...details.flatMap(([caption, text], index) => [
      { x: MARGIN, width: 110, y: 116 + index * ROW, isBold: true, text: say(caption) },
      { x: 160, width: WIDTH - MARGIN - 160, y: 116 + index * ROW, text: text || '--' },
    ]),
  ];
}

/** The voucher of a journal entry: what it is about, its lines and their totals. */
export function drawVoucher(entry: Rec): Buffer {
  const lines = entry.many('line_ids');
  const rows = lines.map((line) => [
    line.one('account_id')?.name ?? '',
    line.name,
    money(line.number('debit')),
    money(line.number('credit')),
  ]);
  const totals = ['', 'Total', money(entry.sum('line_ids', 'debit')), money(entry.sum('line_ids', 'credit'))];
  const headings = HEADINGS.map((words) => entry.env.say(words));
  const pages: Page[] = [];
  do {
    const shown = rows.splice(0, ROWS);
    const writings = [...head(entry), ...row(headings, 0, true), ...shown.flatMap((texts, at) => row(texts, at + 1))];
    if (!rows.length) writings.push(...row(totals, shown.length + 1, true));
    pages.push({ writings, rules: [TABLE + 5, TABLE + 5 + shown.length * ROW] });
  } while (rows.length);
  return pdf(pages);
}

/** A page for people answers where there is no entry, as the server's reports do. */
export function voucher({ env, parts }: Exchange): Download {
  const entry = env.record('account.move', toId(parts['id']) ?? 0);
  if (entry) return new Download(drawVoucher(entry.demand('read')), 'application/pdf');
  const text = escaped(env.say(NOT_FOUND));
  return new Download(`<!doctype html><meta charset="utf-8"><title>404</title><h1>${text}</h1>`, 'text/html');
}
