import { today } from '../../orm/dates.ts';
import { CodeError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import { cents } from '../accounting/amounts.ts';

/** Whether one unit can be counted in the other, as pieces in dozens. */
export const isSameKind = (unit: Rec | undefined, other: Rec | undefined): boolean =>
  unit?.get('category') === other?.get('category');

/** How many of the other unit make up one of this. */
const sizeIn = (unit: Rec | undefined, other: Rec | undefined): number =>
  unit && other && isSameKind(unit, other) ? unit.number('factor') / other.number('factor') : 1;

/** What a product costs by a price list on a day. That one either lowers the price or tells its discount beside it. */
export function salePrice(
  product: Rec,
  unit: Rec | undefined,
  pricelist: Rec | undefined,
  quantity: number,
  date = '',
): { price_unit: number; discount: number } {
  const size = sizeIn(unit, product.one('uom_id'));
  const price = product.number('list_price') * size;
  const day = (date || today(product.env)).slice(0, 10);
  const isValid = (item: Rec) => !item.get('date_end') || item.text('date_end') >= day;
  const step = pricelist
    ?.many('item_ids')
    .find((item) => quantity * size >= item.number('min_quantity') && isValid(item));
  const discount = step?.number('percent_price') ?? 0;
  if (pricelist?.get('discount_policy') === 'without_discount') return { price_unit: cents(price), discount };
  return { price_unit: cents(price * (1 - discount / 100)), discount: 0 };
}

/** The prices of a product on a day, with one vendor or with all, those for large quantities first. */
export function vendorPrices(product: Rec, vendor: Rec | undefined, date: string): Rec[] {
  const prices = product.many('seller_ids');
  if (!date && prices.some((price) => price.get('date_start'))) {
    throw new CodeError("'>' not supported between instances of 'str' and 'bool'");
  }
  return prices.filter(
    (price) => price.text('date_start') <= date.slice(0, 10) && (!vendor || price.get('vendor_id') === vendor.id),
  );
}

const rateOf = (currency: Rec | undefined): number => currency?.number('rate') || 1;

/** What a vendor asks for such a quantity, in the order's unit and currency. */
export function vendorPrice(
  product: Rec,
  unit: Rec | undefined,
  prices: Rec[],
  quantity: number,
  currency: Rec | undefined,
): number | undefined {
  const size = sizeIn(unit, product.one('uom_po_id'));
  const price = prices.find((step) => quantity * size >= step.number('min_qty'));
  return price && cents((price.number('price') * size * rateOf(currency)) / rateOf(price.one('currency_id')));
}
