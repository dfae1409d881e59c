/*
 * Answers a request for a journal entry with its voucher as a PDF, or with a small HTML page when
 * no entry is found. The handler looks the entry up by the id in the path and demands the read
 * right before drawing. The drawing turns the entry into captions, rows and totals in the user's
 * language, and leaves layout and page breaks to `drawDocument`.
 */
import { escaped } from '../../http/html.ts';
import { Download, type Exchange } from '../../http/routes.ts';
import type { Words } from '../../orm/env.ts';
import type { Rec } from '../../orm/record.ts';
import { toId } from '../../orm/values.ts';
import {
  ACCOUNT,
  amountColumn,
  CREDIT,
  DATE,
  dayText,
  DEBIT,
  DESCRIPTION,
  drawDocument,
  JOURNAL,
  PARTNER,
  TOTAL,
  type Row,
} from './table-document.ts';

const TITLE: Words = { es: 'Comprobante de diario', en: 'Daily voucher', zh: '記帳憑證' };
const REFERENCE: Words = { es: 'Referencia', en: 'Reference', zh: '參考' };
const NUMBER: Words = { es: 'Nro. de comprobante', en: 'Voucher number', zh: '憑證號' };
const NOT_FOUND: Words = {
  es: 'El comprobante no existe.',
  en: 'There is no such voucher.',
  zh: '該憑證不存在。',
};

/** The voucher of a journal entry: what it is about, its lines and their totals. */
function drawVoucher(entry: Rec): Buffer {
  const say = (words: Words): string => entry.env.say(words);
  // Debit and credit stay numbers, because `drawDocument` formats only numbers as amounts and
  // shrinks them to fit. A line without an account gives an empty text, which draws nothing.
  const lines = entry.many('line_ids').map((line): Row => ({
    cells: [line.one('account_id')?.name ?? '', line.name, line.number('debit'), line.number('credit')],
  }));
  // The empty second cell lets the word for the total run on over the description column. It stops
  // before the debit, even where that is 0, as only an empty text counts as empty.
  const totals = [say(TOTAL), '', entry.sum('line_ids', 'debit'), entry.sum('line_ids', 'credit')];
  return drawDocument({
    company: entry.one('company_id')?.name ?? '',
    title: `${say(TITLE)} ${entry.name}`,
    details: [
      [say(DATE), dayText(entry.text('date'))],
      [say(JOURNAL), entry.one('journal_id')?.name ?? ''],
      [say(PARTNER), entry.one('partner_id')?.name ?? ''],
      [say(REFERENCE), entry.text('ref')],
      [say(NUMBER), entry.text('no_comp')],
    ],
    tables: [
      {
        columns: [
          { heading: say(ACCOUNT) },
          { heading: say(DESCRIPTION) },
          amountColumn(say(DEBIT)),
          amountColumn(say(CREDIT)),
        ],
        rows: [...lines, { cells: totals, style: 'total' }],
      },
    ],
  });
}

/** A page for people answers where there is no entry, as the server's reports do. */
export function voucher({ env, parts }: Exchange): Download {
  const entry = env.record('account.move', toId(parts['id']) ?? 0);
  if (entry) return new Download(drawVoucher(entry.demand('read')), 'application/pdf');
  const text = escaped(env.say(NOT_FOUND));
  return new Download(`<!doctype html><meta charset="utf-8"><title>404</title><h1>${text}</h1>`, 'text/html');
}
