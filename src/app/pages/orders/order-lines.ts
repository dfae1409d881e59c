import { inject } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { OdooProvider } from '@core/server/odoo.provider';
import { CrmDataService } from '@data/erp/crm-data.service';
import { onchange } from '@data/erp/onchange';
import type { Order, OrderLine } from '@data/erp/orders.models';
import { isPair, isSavedId, withoutName } from '@data/erp/relation-commands';
import { EMPTY } from '@ui/basics/filters/no-false.pipe';
import { timeOrDay } from '@ui/basics/filters/time-or-day.pipe';
import type { SumRow } from '@ui/basics/sums/sums.component';
import { belowZero } from '@ui/forms/form/field-kinds';
import { everyName, type FormFields, type Held } from '@ui/forms/form/form-fields';
import type { FormState } from '@ui/forms/form/form-state';
import type { LineCard, LineTable } from '@ui/records/lines/line-table';

/** Everything in which the lines of sales and of purchases differ. */
interface LineKind {
  model: string;
  heading: TextKey;
  quantity: 'product_uom_qty' | 'product_qty';
  taxes: 'tax_id' | 'taxes_id';
  read(crm: CrmDataService, ids: number[]): Promise<OrderLine[]>;
  /** What a new line has beside the values of every new line. */
  blank?: object;
  productSearch: object;
  taxSearch: object;
  /** The server finds the price of a new line that comes without one. */
  serverPrices?: boolean;
}

/** The form of the order to which the lines belong. */
type OrderForm = () => Pick<FormState<Order>, 'settled'>;

export const saleLines: LineKind = {
  model: 'sale.order.line',
  heading: 'CRM_SALE_ORDENLINE',
  quantity: 'product_uom_qty',
  taxes: 'tax_id',
  read: (crm, ids) => crm.getProductData(ids),
  productSearch: { ...everyName([['sale_ok', '=', true]]), context: { uom: false } },
  taxSearch: everyName([
    ['type_tax_use', '=', 'sale'],
    ['ec_group_tax_use', 'not in', ['ret', 'ret_vat', 'ret_ir']],
  ]),
  serverPrices: true,
};

export const purchaseLines: LineKind = {
  model: 'purchase.order.line',
  heading: 'PURCHASES_DASHBOARD_ORDERS_TITLE',
  quantity: 'product_qty',
  taxes: 'taxes_id',
  read: (crm, ids) => crm.getPurchaseProductData(ids),
  blank: { product_qty: 1 },
  productSearch: { ...everyName([['purchase_ok', '=', true]]), context: { uom: false, quantity: 0 } },
  taxSearch: { ...everyName([['type_tax_use', '=', 'purchase']]), context: { default_type_tax_use: 'purchase' } },
};

/** The unit of a product for which the server names none. */
const PIECES = 1;

const NEW_LINE = {
  analytic_tag_ids: [],
  customer_lead: 0,
  discount: 0,
  layout_category_id: false,
  price_unit: 1,
  product_uom_qty: 1,
  sequence: 10,
  route_id: false,
};

export const lineCard = (kind: LineKind): LineCard<OrderLine> => ({
  heading: kind.heading,
  rows: (line) => cardRows(kind, line),
});

/** How the lines of one kind are read, shown and edited in a form. */
export function injectLineTable(kind: LineKind, order: OrderForm): LineTable<OrderLine> {
  const odoo = inject(OdooProvider);
  const crm = inject(CrmDataService);
  return {
    ...lineCard(kind),
    model: kind.model,
    addTitle: 'CRM_SALE_ORDENLINE_ADD',
    editTitle: 'CRM_SALE_ORDENLINE_EDIT',
    read: (ids) => kind.read(crm, ids),
    blank: () => ({ ...NEW_LINE, ...kind.blank }),
    form: lineForm(odoo, kind, order),
  };
}

function cardRows({ quantity, taxes }: LineKind, line: OrderLine): SumRow[] {
  const unit = isPair(line.product_uom) ? ` ${line.product_uom[1]}` : '';
  const counted = (count?: number) => !!count && `${count}${unit}`;
  const taxNames = (line[taxes] || []).map((tax) => (isPair(tax) && tax[1]) || EMPTY);
  return [
    ['CRM_DATE_PLANNED', line.date_planned && timeOrDay(line.date_planned)],
    ['CRM_SALE_ORDENLINE_QTY', counted(line[quantity])],
    ['CRM_SALE_ORDENLINE_INVOICED', counted(line.qty_invoiced)],
    ['CRM_SALE_ORDENLINE_PRICEUNIT', line.price_unit || false],
    ['CRM_SALE_ORDENLINE_TAX', taxNames.join(', ')],
    ['CRM_SALE_ORDENLINE_DIS', !!line.discount && String(line.discount)],
    ['CRM_SALE_ORDENLINE_SUBTOTAL', line.price_subtotal || false, 'total'],
  ];
}

const isTold = (price: unknown): boolean => !!price || price === 0;

function lineForm(odoo: OdooProvider, kind: LineKind, order: OrderForm): FormFields<OrderLine> {
  // The server adds up: a line whose figures were changed has no subtotal until it is read again.
  const figure = { kind: 'number', fault: belowZero, changed: () => ({ price_subtotal: undefined }) } as const;
  return {
    product_id: {
      kind: 'one',
      label: 'CRM_SALE_ORDENLINE_NAME',
      model: 'product.product',
      search: () => kind.productSearch,
      required: true,
      silent: true,
      // Nothing of the former product stays.
      changed: () => ({
        name: false,
        price_unit: undefined,
        price_subtotal: undefined,
        product_uom: undefined,
        [kind.taxes]: [],
      }),
      asks: async (line) => productValues(odoo, kind, line, (await order().settled()) ?? {}),
    },
    name: { kind: 'area', label: 'CRM_SALE_ORDENLINE_DESC', rows: 2, required: true },
    [kind.quantity]: { ...figure, label: 'CRM_SALE_ORDENLINE_QTY', half: true },
    price_unit: {
      ...figure,
      kind: 'money',
      label: 'CRM_SALE_ORDENLINE_PRICEUNIT',
      half: true,
      // The server prices a new line that comes without a price, but on a saved one the former price would stay.
      toServer: (held) => (held === false ? undefined : held),
      fault: (held, read, line: Held<OrderLine> = {}) =>
        isTold(held) || (kind.serverPrices && !isSavedId(line.id)) ? belowZero(held, read) : 'FORM_ERROR_NO_FIELD',
    },
    discount: { ...figure, label: 'CRM_SALE_ORDENLINE_DIS' },
    [kind.taxes]: {
      kind: 'several',
      label: 'CRM_SALE_ORDENLINE_TAX',
      model: 'account.tax',
      search: () => kind.taxSearch,
      silent: true,
    },
  };
}

/** What a chosen product brings, for the order's customer or vendor. The server may know no price. */
async function productValues(
  odoo: OdooProvider,
  { model, quantity, taxes }: LineKind,
  line: Held<OrderLine>,
  { partner_id, pricelist_id }: Held<Order>,
): Promise<object> {
  const given = await onchange<OrderLine>(odoo, {
    model,
    id: line.id,
    field: 'product_id',
    values: {
      product_id: line.product_id,
      [quantity]: line[quantity],
      order_id: { partner_id: withoutName(partner_id), pricelist_id: withoutName(pricelist_id) },
      name: false,
      price_unit: false,
      [taxes]: false,
      product_uom: false,
      price_subtotal: false,
      price_total: false,
    },
    spec: {
      product_id: '1',
      price_unit: '1',
      [taxes]: '1',
      price_total: '1',
      name: '',
      product_uom: '',
      price_subtotal: '',
    },
    context: { field_parent: 'order_id' },
  });
  const { name, price_unit, price_subtotal, product_uom } = given ?? {};
  return {
    name,
    price_unit: typeof price_unit === 'number' ? price_unit : undefined,
    // The request tells no discount.
    price_subtotal: line.discount ? undefined : price_subtotal,
    product_uom: product_uom || PIECES,
    [taxes]: given?.[taxes],
  };
}
