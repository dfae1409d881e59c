/** One figure. Less is better. */
export interface Row {
  area: string;
  what: string;
  figure: number;
  unit: string;
  /** The most that it should be. */
  aim?: number;
}

const NUMBER = new Intl.NumberFormat('en', { maximumSignificantDigits: 3 });

/** The rows as a Markdown table whose columns line up. */
export function tableOf(rows: readonly Row[]): string {
  const lines = [['area', 'what', 'figure', 'aim'], ...rows.map(cellsOf)];
  const widths = lines[0].map((_, column) => Math.max(...lines.map((cells) => cells[column].length)));
  const rule = widths.map((width) => '-'.repeat(width));
  return lines
    .toSpliced(1, 0, rule)
    .map((cells) => `| ${cells.map((cell, column) => cell.padEnd(widths[column])).join(' | ')} |`)
    .join('\n');
}

function cellsOf({ area, what, figure, unit, aim }: Row): string[] {
  const written = (value: number) => `${NUMBER.format(value)} ${unit}`.trim();
  const verdict = aim === undefined ? '' : `≤ ${written(aim)}${figure <= aim ? '' : ', MISSED'}`;
  return [area, what, Number.isNaN(figure) ? '' : written(figure), verdict];
}
