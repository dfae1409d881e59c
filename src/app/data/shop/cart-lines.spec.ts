/*
 * Checks quantities worked out from amounts: 10 at 3 gives 3.33, and a missing price gives 0.
 */
import { expect, it } from 'vitest';
import { calcCantidadProduct } from './cart-lines';

it.each([
  [25.5, 12.75, 2],
  [25, 10, 2.5],
  [10, 3, 3.33],
  [1, 0.5, 2],
  [0, 0, 0],
  [5, 0, 0],
  [5, undefined, 0],
])('an option of %d at %d each counts %d', (total, unitPrice, quantity) => {
  expect(calcCantidadProduct(total, unitPrice)).toBe(quantity);
});
