/*
 * Checks the order of the parts of an address, which doesn't follow the order of the object's
 * keys, and that unset parts leave no gap.
 */
import { describe, expect, it } from 'vitest';
import { type Address, addressLine } from './address-line';

describe('addressLine', () => {
  // Without a country an empty text is still joined last: "Sol 4, Tala, " is trimmed to "Sol 4,
  // Tala,".
  it.each<[Address, string]>([
    [
      {
        country_id: [1, 'México'],
        zip: '44100',
        state_id: [2, 'Jalisco'],
        city: 'Tala',
        street2: 'B',
        street: 'Sol 4',
      },
      'Sol 4, B, Tala, Jalisco, 44100, México',
    ],
    [{ street: false, state_id: false, country_id: [1, 'México'] }, 'México'],
    [{ street: 'Sol 4', street2: '', city: 'Tala', country_id: false }, 'Sol 4, Tala,'],
    [{ street: false }, ''],
  ])('%j reads "%s"', (address, line) => expect(addressLine(address)).toBe(line));
});
