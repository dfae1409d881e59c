import type { CartLine, CartOption, CartUpdate } from './cart-data.service';

export const productName = ({ product_id }: CartLine | CartOption): string =>
  product_id[0]?.product_tmpl_id[0]?.name ?? '';

/** The request that gives a line another quantity; 0 removes it. */
export const withQuantity = (line: CartLine, set_qty: number): CartUpdate => ({
  product_id: line.product_id[0]?.id ?? 0,
  line_id: line.id,
  set_qty,
});

/** The server tells no quantity of an option: it follows from the amount, to two decimals. 0 where there is none. */
export function calcCantidadProduct(total: number, unitPrice = 0): number {
  const quantity = Math.round((total / unitPrice) * 100) / 100;
  return Number.isFinite(quantity) ? quantity : 0;
}
