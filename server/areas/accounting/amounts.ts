import { computed, total, type Fields } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';

export const cents = (value: number): number => Math.round(value * 100) / 100;

const untaxed = (line: Rec, quantity: string): number =>
  cents(line.number(quantity) * line.number('price_unit') * (1 - line.number('discount') / 100));

/** The amounts of an order or invoice line, from its quantity, price, discount and taxes; `extras` is a field that adds to it untaxed. */
export const lineAmounts = (quantity: string, taxes: string, extras = ''): Fields => ({
  price_subtotal: computed('float', (line) => cents(untaxed(line, quantity) + line.number(extras))),
  price_tax: computed('float', (line) => cents((untaxed(line, quantity) * line.sum(taxes, 'amount')) / 100)),
});

/** The amounts of an order or invoice, summed over its lines. */
export const orderAmounts = (lines: string): Fields => ({
  amount_untaxed: total(lines, 'price_subtotal'),
  amount_tax: total(lines, 'price_tax'),
  amount_total: computed('float', (order) => cents(order.sum(lines, 'price_subtotal') + order.sum(lines, 'price_tax'))),
});
