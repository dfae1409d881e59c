/*
 * Pins down how the text lines of cards come out when parts of an address or a position are
 * absent, where false stands for a field without a value.
 */
import type { Pair } from '@core/server/types';
import { expect, it } from 'vitest';
import { officeLines, positionLine, regionLine } from './card-lines';

const loja: Pair = [1, 'Loja'];
const ecuador: Pair = [2, 'Ecuador'];

// False drops a part with its separator, while "." only blanks it: "." and "Quito" give " -
// Quito", and two dots leave " - ".
it.each([
  ['Sucre 4', 'Quito', loja, ecuador, ['Sucre 4 - Quito', 'Loja - Ecuador']],
  ['Sucre 4', false, loja, false, ['Sucre 4', 'Loja']],
  ['.', 'Quito', false, ecuador, [' - Quito', 'Ecuador']],
  ['.', '.', false, false, [' - ']],
  [false, false, false, false, []],
] as const)('an office in %s, %s', (street, city, state_id, country_id, lines) => {
  expect(officeLines({ street, city, state_id, country_id })).toEqual(lines);
});

// Loja without a country keeps its separator, "Loja / ", but a country alone has none before it.
it.each([
  [loja, ecuador, 'Loja / Ecuador'],
  [loja, false, 'Loja / '],
  [false, ecuador, 'Ecuador'],
  [false, false, ''],
] as const)('the region of %s and %s', (state_id, country_id, line) => {
  expect(regionLine({ state_id, country_id }, ' / ')).toBe(line);
});

// An empty name counts as no name, so only the last place gives its own text.
it('tells a position only where it has a name', () => {
  const places = [
    false,
    [],
    [{ id: 1, position_id: false }],
    [{ id: 1, position_id: [3, ''] }],
    [{ id: 1, position_id: [3, 'Ventas'] }],
  ];
  const lines = places.map((place) => positionLine({ current_generic_group_member_id: place as never }));
  expect(lines).toEqual(['--', '--', '--', '--', 'Ventas']);
});
