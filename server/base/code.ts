/** QR codes of one size: 41 modules a side, byte mode, lowest error correction, first mask. */
const SIZE = 41;
const DATA = 136;
const BLOCKS = 2;
const CHECKS = 18;
/** The level and the mask, as the standard writes them beside the corner marks. */
const FORMAT = 0b111011111000100;
export const LONGEST_TEXT = 134;

// Arithmetic on bytes, for the check words: powers and logarithms of 2 modulo x^8 + x^4 + x^3 + x^2 + 1.
const powers: number[] = [];
for (let value = 1; powers.length < 255; value = (value << 1) ^ (value > 127 ? 0x11d : 0)) powers.push(value);
const logs = new Map(powers.map((value, exponent) => [value, exponent]));
const times = (a: number, b: number): number => (a && b ? powers[((logs.get(a) ?? 0) + (logs.get(b) ?? 0)) % 255] : 0);

const generator = powers
  .slice(0, CHECKS)
  .reduce((poly, root) => [...poly, 0].map((term, index) => term ^ times(poly[index - 1] ?? 0, root)), [1]);

function checkWords(data: number[]): number[] {
  const rest = [...data, ...new Array<number>(CHECKS).fill(0)];
  for (let index = 0; index < data.length; index++) {
    const factor = rest[index];
    generator.forEach((term, place) => (rest[index + place] ^= times(term, factor)));
  }
  return rest.slice(data.length);
}

/** The text as the words of the code: its mode and length, filled up, checked, and the blocks in turns. */
function wordsOf(text: string): number[] {
  const bytes = [...Buffer.from(text).subarray(0, LONGEST_TEXT)];
  const nibbles = [4, bytes.length >> 4, bytes.length & 15, ...bytes.flatMap((byte) => [byte >> 4, byte & 15]), 0];
  const data = bytes.concat(0, 0).map((_, index) => (nibbles[2 * index] << 4) | nibbles[2 * index + 1]);
  while (data.length < DATA) data.push((data.length - bytes.length) % 2 ? 0x11 : 0xec);
  const length = DATA / BLOCKS;
  const blocks = Array.from({ length: BLOCKS }, (_, block) => data.slice(block * length, (block + 1) * length));
  const checks = blocks.map(checkWords);
  return [blocks, checks].flatMap((parts) => parts[0].flatMap((_, index) => parts.map((part) => part[index])));
}

/** The marks by which readers find and straighten the code; undefined where data goes. */
function markAt(x: number, y: number): boolean | undefined {
  const ring = (centreX: number, centreY: number): number => Math.max(Math.abs(x - centreX), Math.abs(y - centreY));
  for (const [centreX, centreY] of [
    [3, 3],
    [SIZE - 4, 3],
    [3, SIZE - 4],
  ]) {
    const distance = ring(centreX, centreY);
    if (distance <= 4) return distance !== 2 && distance !== 4;
  }
  if (ring(SIZE - 7, SIZE - 7) <= 2) return ring(SIZE - 7, SIZE - 7) !== 1;
  if (x === 6 || y === 6) return (x + y) % 2 === 0;
  return formatAt(x, y) ?? formatAt(y, x, true);
}

/** The format stands beside the corner marks twice: along the column 8, and along the row 8. */
function formatAt(along: number, at: number, isRow = false): boolean | undefined {
  if (along !== 8) return undefined;
  const bit = (index: number): boolean => ((FORMAT >> index) & 1) === 1;
  if (isRow) {
    if (at >= SIZE - 8) return bit(SIZE - 1 - at);
    return at < 8 ? bit(at === 7 ? 8 : 14 - at) : undefined;
  }
  if (at === SIZE - 8) return true;
  if (at > SIZE - 8) return bit(at - SIZE + 15);
  return at <= 8 ? bit(at > 6 ? at - 1 : at) : undefined;
}

/** A text as a picture that a scanner reads. */
export function drawCode(text: string): string {
  const bits = wordsOf(text).flatMap((word) => [7, 6, 5, 4, 3, 2, 1, 0].map((place) => (word >> place) & 1));
  const dark: string[] = [];
  let next = 0;
  const draw = (x: number, y: number): void => {
    const isDark = markAt(x, y) ?? (bits[next++] ?? 0) !== Number((x + y) % 2 === 0);
    if (isDark) dark.push(`M${x} ${y}h1v1h-1z`);
  };
  // Data climbs and falls in columns two modules wide, from the right; the column of the clock marks stands alone.
  let isUp = true;
  for (let right = SIZE - 1; right > 0; right -= 2) {
    if (right === 6) {
      for (let y = 0; y < SIZE; y++) draw(right, y);
      right--;
    }
    for (let step = 0; step < SIZE; step++) {
      const y = isUp ? SIZE - 1 - step : step;
      draw(right, y);
      draw(right - 1, y);
    }
    isUp = !isUp;
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-4 -4 ${SIZE + 8} ${SIZE + 8}" width="250" height="250" shape-rendering="crispEdges"><path fill="#fff" d="M-4-4h${SIZE + 8}v${SIZE + 8}H-4z"/><path d="${dark.join('')}"/></svg>`;
}
