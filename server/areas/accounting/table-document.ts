import type { Words } from '../../orm/env.ts';
import { HEIGHT, MARGIN, pdf, SIZE, WIDTH, widthOf, type Page, type Writing } from './pdf.ts';

export interface Column {
  heading: string;
  /** In points; the columns without one share what is left. */
  width?: number;
  isRight?: boolean;
}

/** A number is an amount. */
type Cell = string | number;

export interface Row {
  /** In a heading or a total, a text runs on over the empty cells behind it. */
  cells: Cell[];
  style?: 'heading' | 'total';
}

export interface Table {
  columns: Column[];
  rows: Row[];
}

/** What a document says. Its texts are in the reader's language already. */
export interface TableDocument {
  company: string;
  title: string;
  details: [caption: string, text: string][];
  /** What the reader should know before the figures. */
  notes?: string[];
  tables: Table[];
}

export const ACCOUNT: Words = { es: 'Cuenta', en: 'Account', zh: '科目' };
export const DATE: Words = { es: 'Fecha', en: 'Date', zh: '日期' };
export const JOURNAL: Words = { es: 'Diario', en: 'Journal', zh: '日記帳' };
export const PARTNER: Words = { es: 'Empresa', en: 'Company', zh: '公司' };
export const DESCRIPTION: Words = { es: 'Detalle', en: 'Description', zh: '摘要' };
export const DEBIT: Words = { es: 'Debe', en: 'Debit', zh: '借方' };
export const CREDIT: Words = { es: 'Haber', en: 'Credit', zh: '貸方' };
export const BALANCE: Words = { es: 'Saldo', en: 'Balance', zh: '餘額' };
export const TOTAL: Words = { es: 'Total', en: 'Total', zh: '合計' };

const FULL = WIDTH - 2 * MARGIN;
const TOP = 60;
const BOTTOM = HEIGHT - MARGIN - 12;
const GAP = 7;
/** From line to line of one text, and what a row adds to that. */
const LINE = 11;
const PADDING = 5;
const CAPTIONS = 112;
const MOST_LINES = 12;

export const amountColumn = (heading: string): Column => ({ heading, width: 60, isRight: true });
export const dayText = (date: string): string => date.split('-').reverse().join('/');

const amounts = new Intl.NumberFormat('en-US', {
  minimumFractionDigits: 2,
  maximumFractionDigits: 2,
  signDisplay: 'negative',
});

/** A text in its place across the page, before it has one down the page. */
type Box = Omit<Writing, 'y'>;

/** Breaks between words, or inside one that is wider than its place. */
function linesOf({ text, width, size = SIZE, isBold }: Box): string[] {
  const fits = (part: string): boolean => widthOf(part.trimEnd(), size, isBold) <= width;
  const pieces = (text.replace(/\s+/g, ' ').match(/\S+ ?/g) ?? []).flatMap((word) => (fits(word) ? word : [...word]));
  const lines = [''];
  for (const piece of pieces) {
    if (fits(lines.at(-1) + piece)) lines[lines.length - 1] += piece;
    else lines.push(piece);
  }
  return lines.slice(0, MOST_LINES).map((line) => line.trimEnd());
}

function placesOf(columns: Column[]): Omit<Box, 'text'>[] {
  const taken = columns.reduce((sum, { width = 0 }) => sum + width + GAP, -GAP);
  const share = Math.floor((FULL - taken) / columns.filter(({ width }) => !width).length);
  let next = MARGIN;
  return columns.map(({ width = share, isRight }) => {
    const x = next;
    next += width + GAP;
    return { x, width, isRight };
  });
}

function boxesOf({ cells, style }: Row, columns: Column[]): Box[] {
  const places = placesOf(columns);
  return cells.flatMap((cell, index): Box[] => {
    const place = { ...places[index], isBold: !!style };
    if (typeof cell === 'number') return [fitted({ ...place, text: amounts.format(cell) })];
    if (!cell) return [];
    const next = places.find((_, other) => other > index && (cells[other] ?? '') !== '');
    const width = style && !place.isRight ? (next ? next.x - GAP : MARGIN + FULL) - place.x : place.width;
    return [{ ...place, width, text: cell }];
  });
}

/** An amount is never broken: a long one gets smaller. */
const fitted = (box: Box): Box => ({ ...box, size: Math.min(SIZE, Math.floor(box.width / widthOf(box.text, 1))) });

const leading = ({ size = SIZE }: Box): number => Math.max(LINE, size + 4);
const heightOf = (boxes: Box[]): number =>
  Math.max(LINE, ...boxes.map((box) => linesOf(box).length * leading(box))) + PADDING;

/** Pages that are written from top to bottom. */
class Sheets {
  readonly pages: Page[] = [{ writings: [], rules: [] }];
  private y = TOP;

  private get page(): Page {
    return this.pages[this.pages.length - 1];
  }

  /** Turns the page unless so much still fits on it, and tells whether it did. */
  makeRoom(height: number): boolean {
    if (this.y + height <= BOTTOM) return false;
    this.pages.push({ writings: [], rules: [] });
    this.y = TOP;
    return true;
  }

  write(boxes: Box[]): void {
    for (const box of boxes) {
      const lines = linesOf(box).map((text, index) => ({ ...box, text, y: this.y + index * leading(box) }));
      this.page.writings.push(...lines);
    }
    this.skip(heightOf(boxes));
  }

  rule(): void {
    this.page.rules.push(this.y - LINE);
    this.skip(2);
  }

  skip(height: number): void {
    this.y += height;
  }
}

function writeHead(sheets: Sheets, { company, title, details, notes = [] }: TableDocument): void {
  const across = { x: MARGIN, width: FULL };
  sheets.write([{ ...across, text: company }]);
  sheets.skip(10);
  sheets.write([{ ...across, text: title, size: 18, isBold: true }]);
  for (const [caption, text] of details) {
    sheets.write([
      { x: MARGIN, width: CAPTIONS - GAP, text: caption, isBold: true },
      { x: MARGIN + CAPTIONS, width: FULL - CAPTIONS, text: text || '--' },
    ]);
  }
  for (const text of notes) {
    sheets.skip(LINE);
    sheets.write([{ ...across, text, size: 11, isBold: true }]);
  }
}

/** Each page repeats the columns' headings, and no heading ends a page. */
function writeTable(sheets: Sheets, { columns, rows }: Table): void {
  const headings = boxesOf({ cells: columns.map(({ heading }) => heading), style: 'heading' }, columns);
  const writeHeadings = (): void => {
    sheets.write(headings);
    sheets.rule();
  };
  sheets.skip(16);
  sheets.makeRoom(Math.min(rows.length + 2, 8) * (LINE + PADDING));
  writeHeadings();
  rows.forEach((row, index) => {
    const boxes = boxesOf(row, columns);
    const isHeading = row.style === 'heading';
    if (isHeading && index) sheets.skip(PADDING);
    if (sheets.makeRoom(heightOf(boxes) + (isHeading ? 3 * LINE : 0))) writeHeadings();
    else if (row.style === 'total') sheets.rule();
    sheets.write(boxes);
  });
}

/** A PDF of a title, what it is about, and tables that run over as many pages as they need. */
export function drawDocument(document: TableDocument): Buffer {
  const sheets = new Sheets();
  writeHead(sheets, document);
  for (const table of document.tables) writeTable(sheets, table);
  const foot = { y: HEIGHT - MARGIN + 12, size: 8 };
  for (const [index, { writings }] of sheets.pages.entries()) {
    writings.push(
      { ...foot, x: MARGIN, width: FULL - 60, text: document.title },
      { ...foot, x: WIDTH - MARGIN - 50, width: 50, isRight: true, text: `${index + 1} / ${sheets.pages.length}` },
    );
  }
  return pdf(sheets.pages);
}
