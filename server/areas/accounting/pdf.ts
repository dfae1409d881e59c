/** A text on a page; places count in points from the upper left corner, and what is longer than its width is cut. */
export interface Writing {
  text: string;
  x: number;
  /** Where the letters stand. */
  y: number;
  width: number;
  size?: number;
  isBold?: boolean;
  isRight?: boolean;
}
export interface Page {
  writings: Writing[];
  /** Heights of lines across the page. */
  rules: number[];
}

/** A4, upright. */
export const WIDTH = 595;
export const HEIGHT = 842;
export const MARGIN = 48;
/** Of a text that names none. */
export const SIZE = 9;

const PLAIN = /[\x20-\x7e\xa0-\xff]+|[^\x20-\x7e\xa0-\xff]+/g;

/** Readers bring these fonts along: two for western letters, one for all others. */
const FONTS = [
  '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
  '<</Type/Font/Subtype/Type1/BaseFont/Helvetica-Bold/Encoding/WinAnsiEncoding>>',
  '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UTF16-H/DescendantFonts[6 0 R]>>',
  '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/FontDescriptor 7 0 R/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 5>>>>',
  '<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[-25 -254 1000 880]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>',
];

/** Widths of signs in parts of their height: exact for figures, close for letters. All other scripts are square. */
const WIDTHS: [signs: RegExp, width: number][] = [
  [/[ijl']/, 0.222],
  [/[ftI ,.:;/!]/, 0.278],
  [/[r()-]/, 0.333],
  [/[cksvxyzJ]/, 0.5],
  [/[FTZ]/, 0.611],
  [/[ABEKPSVXY&]/, 0.667],
  [/[wCDGHNOQRU]/, 0.74],
  [/[mMW%@]/, 0.86],
  [/[\x20-\xff]/, 0.556],
];
const BOLD_LETTERS = 1.09;

export function widthOf(text: string, size: number, isBold = false): number {
  const widths = [...text].map((sign) => {
    const [bare] = sign.normalize('NFD');
    const width = WIDTHS.find(([signs]) => signs.test(bare))?.[1] ?? 1;
    return isBold && /[a-z]/.test(bare) ? width * BOLD_LETTERS : width;
  });
  return size * widths.reduce((sum, width) => sum + width, 0);
}

function show(part: string, size: number, isBold: boolean): string {
  const isPlain = /^[\x20-\x7e\xa0-\xff]/.test(part);
  const bytes = isPlain ? Buffer.from(part, 'latin1') : Buffer.from(part, 'utf16le').swap16();
  return `/F${isPlain ? Number(isBold) : 2} ${size} Tf<${bytes.toString('hex')}>Tj`;
}

function draw({ text, x, y, width, size = SIZE, isBold = false, isRight = false }: Writing): string {
  const start = isRight ? x + width - widthOf(text, size, isBold) : x;
  // No such font has emojis.
  const parts = text.replace(/\p{Extended_Pictographic}/gu, '').match(PLAIN) ?? [];
  const frame = `${x} ${HEIGHT - y - size} ${width + 2} ${2 * size} re W n`;
  return `q ${frame} BT ${start.toFixed(2)} ${HEIGHT - y} Td ${parts.map((part) => show(part, size, isBold)).join(' ')} ET Q`;
}

const rule = (y: number): string => `0.5 w ${MARGIN} ${HEIGHT - y} m ${WIDTH - MARGIN} ${HEIGHT - y} l S`;

/** Writes a document of text and lines. */
export function pdf(pages: Page[]): Buffer {
  const first = 3 + FONTS.length;
  const sheets = pages.flatMap(({ writings, rules }, index) => {
    const content = [...writings.map(draw), ...rules.map(rule)].join('\n');
    return [
      `<</Type/Page/Parent 2 0 R/Contents ${first + 2 * index + 1} 0 R>>`,
      `<</Length ${content.length}>>stream\n${content}\nendstream`,
    ];
  });
  const kids = pages.map((_, index) => `${first + 2 * index} 0 R`).join(' ');
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Kids[${kids}]/Count ${pages.length}/MediaBox[0 0 ${WIDTH} ${HEIGHT}]/Resources<</Font<</F0 3 0 R/F1 4 0 R/F2 5 0 R>>>>>>`,
    ...FONTS,
    ...sheets,
  ];
  let file = '%PDF-1.5\n';
  const places = objects.map((object, index) => {
    const place = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const end = `trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(`${file}xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}${end}`, 'latin1');
}
