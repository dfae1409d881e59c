/*
 * Describes the editor's toolbar as plain data: groups of tools, each with a label, a look and
 * what it does to the Squire editor. Small builders make the tools that share a pattern, such as
 * switching a tag on and off or setting a font, and `TOOLS` puts the results in order. A tool acts
 * by itself through `apply`, leads to further tools through `options`, or names in `inserts` what
 * has to be asked for first. Nothing here keeps state: the editor is passed into each call, and
 * what is on is read from it at that moment.
 */
import type { TextKey } from '@core/i18n/text-key';
import type Squire from 'squire-rte';
import { indent, selectedBlocks, setBlockTag } from './blocks';

/** One button of the editor's toolbar. */
export interface Tool {
  /** A translation key, and a number that follows its text. */
  label: TextKey;
  number?: number;
  /** What it shows: a few letters, lines on a grid of 24, or a spot of colour; else its label. */
  sign?: string;
  lines?: string;
  color?: string;
  /** How its letters are set. */
  style?: string;
  /**
   * Missing where a tool has no on and off, as with indents, sizes, fonts and alignments.
   */
  isOn?(editor: Squire): boolean;
  /** It replaces the selected blocks, which would break a table whose cells they are. */
  notInTables?: boolean;

  // It does one of these three.
  apply?(editor: Squire): unknown;
  /** Take the toolbar's place until one is chosen. */
  options?: readonly Tool[];
  /** The toolbar asks for it, and puts it into the text. */
  inserts?: 'link' | 'image' | 'video';
}

/**
 * The first shade is for the text, the second for its background; `palette` picks one by its
 * index. The order of the keys is the order of the spots.
 */
const COLORS = {
  EDITOR_BLACK: ['#000000', '#444444'],
  EDITOR_GREY: ['#757579', '#d7d8da'],
  EDITOR_RED: ['#cf3c4f', '#fbd0d6'],
  EDITOR_ORANGE: ['#c75300', '#ffe0bf'],
  EDITOR_YELLOW: ['#b58900', '#fff3a3'],
  EDITOR_GREEN: ['#1a890c', '#cdeecb'],
  EDITOR_BLUE: ['#0079bf', '#cce5f7'],
  EDITOR_PURPLE: ['#8439c9', '#e7d5f8'],
  EDITOR_WHITE: ['#ffffff', '#ffffff'],
} as const;

/** Sets a format, or takes it away where the selection has it. */
const toggle = (tag: string, set: (editor: Squire) => unknown, unset: (editor: Squire) => unknown): Partial<Tool> => ({
  isOn: (editor) => editor.hasFormat(tag),
  // Asks the editor again at the tap, with the same test as `isOn`, so a button drawn earlier
  // can't decide the direction.
  apply: (editor) => (editor.hasFormat(tag) ? unset(editor) : set(editor)),
});

/**
 * `instead` names a tag that can't stand together with this one: it goes in the same change that
 * adds the new one. `inline('SUB', 'SUP')` turns a superscript into a subscript in one tap.
 * Switching off takes away only `tag` itself.
 */
const inline = (tag: string, instead?: string) =>
  toggle(
    tag,
    (editor) => editor.changeFormat({ tag }, instead ? { tag: instead } : null),
    (editor) => editor.changeFormat(null, { tag }),
  );

/**
 * Choosing the level that a block already has makes it a paragraph again; another level replaces
 * it. With 2 this gives the sign "H2" and the tag H2. It takes a single argument, so
 * `map(heading)` can pass its index without harm.
 */
const heading = (number: number): Tool => ({
  label: 'EDITOR_HEADING',
  number,
  sign: `H${number}`,
  ...toggle(
    `H${number}`,
    (editor) => setBlockTag(editor, `H${number}`),
    (editor) => setBlockTag(editor, 'P'),
  ),
});

/**
 * Null takes the set size away, so the text falls back to that of its surroundings.
 */
const size = (label: TextKey, px: string | null): Tool => ({ label, apply: (editor) => editor.setFontSize(px) });

/**
 * The label is set in the font that it stands for; the normal one, with null, has no style of its
 * own.
 */
const font = (label: TextKey, family: string | null): Tool => ({
  label,
  style: family ? `font-family: ${family}` : undefined,
  apply: (editor) => editor.setFontFace(family),
});

/**
 * `side` is a value of CSS `text-align`. There is no `isOn`, so choosing the same side twice
 * leaves it as it is.
 */
const align = (label: TextKey, side: string, lines: string): Tool => ({
  label,
  lines,
  apply: (editor) => editor.setTextAlignment(side),
});

/**
 * One list serves both colour tools: with shade 1, EDITOR_RED paints '#fbd0d6' as a background;
 * with shade 0, '#cf3c4f' as the text's colour.
 */
function palette(shade: 0 | 1, paint: (editor: Squire, color: string | null) => unknown): Tool[] {
  // `Object.keys` is typed as plain strings, hence the cast; without it `label` would be neither a
  // key of `COLORS` nor a `TextKey`.
  const spots = (Object.keys(COLORS) as (keyof typeof COLORS)[]).map((label): Tool => {
    const color = COLORS[label][shade];
    return { label, color, apply: (editor) => paint(editor, color) };
  });
  // The way back comes first: null removes the colour, and having none itself, this entry is shown
  // by its label.
  return [{ label: 'EDITOR_NORMAL', apply: (editor) => paint(editor, null) }, ...spots];
}

/**
 * The first selected block speaks for all of them, and only its own `dir` counts, not one
 * inherited from around it. With no block selected the answer is false.
 */
const isRightToLeft = (editor: Squire) => selectedBlocks(editor)[0]?.dir === 'rtl';
/**
 * Shared by the button that opens the alignments and by the left one among them.
 */
const LEFT = 'M4 6h16M4 12h10M4 18h13';

/** The toolbar, group by group. */
export const TOOLS: readonly (readonly Tool[])[] = [
  [
    { label: 'EDITOR_BOLD', sign: 'B', style: 'font-weight: 800', ...inline('B') },
    { label: 'EDITOR_ITALIC', sign: 'I', style: 'font-style: italic; font-family: serif', ...inline('I') },
    { label: 'EDITOR_UNDERLINE', sign: 'U', style: 'text-decoration: underline', ...inline('U') },
    { label: 'EDITOR_STRIKE', sign: 'S', style: 'text-decoration: line-through', ...inline('S') },
  ],
  [
    {
      label: 'EDITOR_QUOTE',
      notInTables: true,
      lines: 'M10 12H5V7h5v6q0 4-4 4M19 12h-5V7h5v6q0 4-4 4',
      ...toggle(
        'BLOCKQUOTE',
        (editor) => editor.increaseQuoteLevel(),
        (editor) => editor.removeQuote(),
      ),
    },
    {
      label: 'EDITOR_CODE',
      notInTables: true,
      lines: 'm8 7-5 5 5 5M16 7l5 5-5 5M13.5 5l-3 14',
      // Code is either a block of its own (PRE) or a piece within a line (CODE), so `toggle` with
      // its single tag wouldn't do. Squire's `toggleCode` decides between the two, and removes
      // whichever is there.
      isOn: (editor) => editor.hasFormat('PRE') || editor.hasFormat('CODE'),
      apply: (editor) => editor.toggleCode(),
    },
  ],
  [heading(1), heading(2)],
  [
    {
      label: 'EDITOR_ORDERED',
      notInTables: true,
      lines: 'M11 7h9M11 17h9M4 5l2-1v6M4 15q1-1.5 2.5-1t.5 2.5L4 20h4',
      ...toggle(
        'OL',
        (editor) => editor.makeOrderedList(),
        (editor) => editor.removeList(),
      ),
    },
    {
      label: 'EDITOR_BULLETS',
      notInTables: true,
      lines: 'M9 6h11M9 12h11M9 18h11M4 6h1M4 12h1M4 18h1',
      ...toggle(
        'UL',
        (editor) => editor.makeUnorderedList(),
        (editor) => editor.removeList(),
      ),
    },
  ],
  [
    { label: 'EDITOR_SUBSCRIPT', sign: 'X₂', ...inline('SUB', 'SUP') },
    { label: 'EDITOR_SUPERSCRIPT', sign: 'X²', ...inline('SUP', 'SUB') },
  ],
  [
    { label: 'EDITOR_OUTDENT', lines: 'M4 5h16M12 12h8M4 19h16M8 9l-4 3 4 3', apply: (editor) => indent(editor, -1) },
    { label: 'EDITOR_INDENT', lines: 'M4 5h16M12 12h8M4 19h16M4 9l4 3-4 3', apply: (editor) => indent(editor, 1) },
  ],
  [
    {
      label: 'EDITOR_RTL',
      lines: 'M18 4h-7a3 3 0 0 0 0 6M11 4v10M15 4v10M20 18H4l3-3M4 18l3 3',
      isOn: isRightToLeft,
      // Null removes the direction. In a mixed selection the first block decides: if it runs from
      // right to left, all of them lose it.
      apply: (editor) => editor.setTextDirection(isRightToLeft(editor) ? null : 'rtl'),
    },
  ],
  [
    {
      label: 'EDITOR_SIZE',
      options: [
        size('EDITOR_SMALL', '12px'),
        size('EDITOR_NORMAL', null),
        size('EDITOR_LARGE', '24px'),
        size('EDITOR_HUGE', '36px'),
      ],
    },
  ],
  [
    {
      label: 'EDITOR_HEADING',
      options: [
        ...[1, 2, 3, 4, 5, 6].map(heading),
        { label: 'EDITOR_NORMAL', apply: (editor) => setBlockTag(editor, 'P') },
      ],
    },
  ],
  [
    {
      label: 'EDITOR_COLOR',
      lines: 'm7 16 5-12 5 12M9 12h6M4 20h16',
      options: palette(0, (editor, color) => editor.setTextColor(color)),
    },
    {
      label: 'EDITOR_BACKGROUND',
      lines: 'm8 17 4-10 4 10M9.5 14h5M3 3h18v18H3z',
      options: palette(1, (editor, color) => editor.setHighlightColor(color)),
    },
  ],
  [
    {
      label: 'EDITOR_FONT',
      options: [font('EDITOR_NORMAL', null), font('EDITOR_SERIF', 'serif'), font('EDITOR_MONOSPACE', 'monospace')],
    },
  ],
  [
    {
      label: 'EDITOR_ALIGN',
      lines: LEFT,
      options: [
        align('EDITOR_LEFT', 'left', LEFT),
        align('EDITOR_CENTER', 'center', 'M4 6h16M7 12h10M5 18h14'),
        align('EDITOR_RIGHT', 'right', 'M4 6h16M10 12h10M7 18h13'),
        align('EDITOR_JUSTIFY', 'justify', 'M4 6h16M4 12h16M4 18h16'),
      ],
    },
  ],
  [
    {
      label: 'EDITOR_CLEAR',
      lines: 'M5 5h12M11 5 8 19M14 14l6 6M20 14l-6 6',
      apply: (editor) => editor.removeAllFormatting(),
    },
  ],
  [
    {
      label: 'EDITOR_LINK',
      lines: 'M10 7H8a5 5 0 0 0 0 10h2M14 7h2a5 5 0 0 1 0 10h-2M8 12h8',
      // Lights up inside a link, though the tool has no `apply`: the tap is left to the toolbar.
      isOn: (editor) => editor.hasFormat('A'),
      inserts: 'link',
    },
    { label: 'EDITOR_IMAGE', lines: 'M3 5h18v14H3zM3 16l5-5 5 5 3-3 5 4M15 9h1', inserts: 'image' },
    { label: 'EDITOR_VIDEO', lines: 'M3 5h18v14H3zM10 9v6l5-3z', inserts: 'video' },
  ],
];
