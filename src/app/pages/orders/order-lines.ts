import { inject, signal } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import { CrmDataService } from '@data/erp/crm-data.service';
import {
  lineSum,
  type OrderKind,
  partnerTerms,
  productTerms,
  purchaseOrders,
  quantityTerms,
  saleOrders,
} from '@data/erp/order-terms';
import type { Order, OrderLine } from '@data/erp/orders.models';
import { isPair, isSavedId, linkedIds, withoutName } from '@data/erp/relation-commands';
import { EMPTY } from '@ui/basics/filters/no-false.pipe';
import { timeOrDay } from '@ui/basics/filters/time-or-day.pipe';
import type { SumRow } from '@ui/basics/sums/sums.component';
import { type Kind, kinds } from '@ui/forms/form/field-kinds';
import { everyName, type Field, type FormFields, type Held, type Question } from '@ui/forms/form/form-fields';
import type { FormState } from '@ui/forms/form/form-state';
import { isSameState } from '@ui/forms/form/sent-lines';
import type { LineEditor } from '@ui/records/lines/line-editor';
import type { LineCard, LineTable, Told } from '@ui/records/lines/line-table';

/** Everything in which the lines of sales and of purchases differ. */
interface LineKind extends OrderKind {
  heading: TextKey;
  read(crm: CrmDataService, ids: number[]): Promise<OrderLine[]>;
  /** What a new line has beside the values of every new line. */
  blank?: object;
  productSearch: object;
  taxSearch: object;
  /** Why a line has no price yet. */
  priceNote: TextKey;
  /** The server finds the price of a new line that comes without one. */
  serverPrices?: boolean;
  /** Whether the server keeps a discount of such lines; each does where this is missing. */
  keepsDiscount?(crm: CrmDataService): Promise<boolean>;
}

/** The form of the order to which the lines belong. */
type OrderForm = () => Pick<FormState<Order>, 'settled' | 'values' | 'readValue'>;

export const saleLines: LineKind = {
  ...saleOrders,
  heading: 'CRM_SALE_ORDENLINE',
  priceNote: 'CRM_SALE_PRICE_NOTE',
  read: (crm, ids) => crm.getProductData(ids),
  productSearch: { ...everyName([['sale_ok', '=', true]]), context: { uom: false } },
  taxSearch: everyName([
    ['type_tax_use', '=', 'sale'],
    ['ec_group_tax_use', 'not in', ['ret', 'ret_vat', 'ret_ir']],
  ]),
  serverPrices: true,
};

export const purchaseLines: LineKind = {
  ...purchaseOrders,
  heading: 'PURCHASES_DASHBOARD_ORDERS_TITLE',
  priceNote: 'CRM_PURCHASE_PRICE_NOTE',
  read: (crm, ids) => crm.getPurchaseProductData(ids),
  blank: { product_qty: 1 },
  productSearch: { ...everyName([['purchase_ok', '=', true]]), context: { uom: false, quantity: 0 } },
  taxSearch: { ...everyName([['type_tax_use', '=', 'purchase']]), context: { default_type_tax_use: 'purchase' } },
  keepsDiscount: (crm) => crm.keepsPurchaseDiscount(),
};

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
  const hasDiscount = signal(!kind.keepsDiscount);
  void kind.keepsDiscount?.(crm).then(hasDiscount.set);
  return {
    ...lineCard(kind),
    model: kind.line,
    addTitle: 'CRM_SALE_ORDENLINE_ADD',
    editTitle: 'CRM_SALE_ORDENLINE_EDIT',
    read: (ids) => kind.read(crm, ids),
    blank: () => ({ ...NEW_LINE, ...kind.blank }),
    form: lineForm(odoo, kind, order, hasDiscount),
    // The server adds up, also what was typed by hand.
    complete: async (line) =>
      line.price_subtotal === undefined ? lineSum(odoo, kind, line, (await order().settled()) ?? {}) : {},
    followOpen: (form) => {
      const isOther = !isSavedId(form.values()?.id) || form.isTouched('product_id');
      const from = isOther ? 'product_id' : kind.quantity;
      if (isOther || form.isTouched(from)) form.questions.ask('product_id', from);
    },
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

/** There is no minimum: a price below 0 takes something off the order, and a quantity below 0 takes it back. */
const noNumber = kinds.number.fault!;

/** The `fault` of a discount. One that was stored outside of these bounds may stay. */
const noPercent: NonNullable<Kind['fault']> = (held, read) =>
  typeof held === 'number' && (held < 0 || held > 100) && held !== read
    ? 'FORM_ERROR_NO_PERCENT'
    : noNumber(held, read);

/** Figures that differ by less are the same: servers reckon in binary fractions. */
const ROUNDING = 1e-6;

const isTold = (figure: unknown): boolean => !!figure || figure === 0;

function lineForm(
  odoo: OdooProvider,
  kind: LineKind,
  order: OrderForm,
  hasDiscount: () => boolean,
): FormFields<OrderLine> {
  // The server adds up: a line whose figures were changed has no subtotal until it tells one.
  const figure = { kind: 'number', changed: () => ({ price_subtotal: undefined }) } as const;
  const hasPartner = () => !!order().values()?.partner_id;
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
      asks: async (line, question) => {
        const terms = (await order().settled()) ?? {};
        return offered(odoo, kind, line, terms, { ...question, readOrder: (name) => order().readValue(name) });
      },
    },
    name: { kind: 'area', label: 'CRM_SALE_ORDENLINE_DESC', rows: 2, required: true },
    [kind.quantity]: {
      ...figure,
      label: 'CRM_SALE_ORDENLINE_QTY',
      half: true,
      fault: (held: unknown, read: unknown) => (isTold(held) ? noNumber(held, read) : 'FORM_ERROR_NO_FIELD'),
      repeats: 'product_id',
    },
    price_unit: {
      ...figure,
      kind: 'money',
      label: 'CRM_SALE_ORDENLINE_PRICEUNIT',
      half: true,
      // The server prices a new line that comes without a price, but on a saved one the former price would stay.
      toServer: (held) => (held === false ? undefined : held),
      fault: (held, read, line: Held<OrderLine> = {}) =>
        isTold(held) || !hasPartner() || (held === undefined && kind.serverPrices && !isSavedId(line.id))
          ? noNumber(held, read)
          : 'FORM_ERROR_NO_FIELD',
      note: ({ price_unit }) => !hasPartner() && !isTold(price_unit) && kind.priceNote,
    },
    discount: { ...figure, label: 'CRM_SALE_ORDENLINE_DIS', fault: noPercent, shown: hasDiscount },
    [kind.taxes]: {
      kind: 'several',
      label: 'CRM_SALE_ORDENLINE_TAX',
      model: 'account.tax',
      search: () => kind.taxSearch,
      silent: true,
    },
  };
}

interface LineQuestion extends Question {
  /** The value that the line's order had before it was changed. */
  readOrder(name: string): unknown;
}

/**
 * The order's time, with which the server reckons. The form holds its local day, which may be another one than the
 * server's, or a picked one, of which midnight is saved.
 */
const timeOf = (day: Held<Order>['date_order'], stored: unknown) =>
  kinds.dayOfTime.toForm(stored) === day ? stored : day && `${day} 00:00:00`;

/**
 * What the server makes of a line whose product or quantity has changed. What was typed by hand stays, and so does what
 * was agreed before; with another product, an agreed discount gives way to one that the server shows.
 */
async function offered(
  odoo: OdooProvider,
  kind: LineKind,
  line: Held<OrderLine>,
  terms: Held<Order>,
  question: LineQuestion,
): Promise<Partial<OrderLine>> {
  const { from, isTyped, read, readOrder } = question;
  if (!line.product_id) return {};
  const order = { ...terms, date_order: timeOf(terms.date_order, readOrder('date_order')) };
  const isSame = withoutName(line.product_id) === withoutName(read('product_id'));
  // An emptied price is none: the server's takes its place.
  const isPriceTyped = isTyped('price_unit') && isTold(line.price_unit);
  // Where nobody tells a price for the quantity, the line costs what it did, and not what it would at another vendor's.
  const isOther = isSame && !isPriceTyped && line.price_unit !== read('price_unit');
  const before = isOther ? { price_unit: read('price_unit'), price_subtotal: undefined } : {};
  const [told, agreed] = await Promise.all([
    from === kind.quantity
      ? quantityTerms(odoo, kind, { ...line, ...before }, order).then((terms) => ({ ...before, ...terms }))
      : productTerms(odoo, kind, line, order),
    agreedFigures(odoo, kind, line, question),
  ]);
  const isPriced = isPriceTyped || (isSame && agreed.includes('price_unit'));
  const isAgreed = agreed.includes('discount') && (isSame || !told.discount);
  // The server's discount is off its own price, and its subtotal that of both.
  const isDiscounted = isPriced || isTyped('discount') || isAgreed;
  // The server takes out a product that may not be had.
  const stays = (name: string) =>
    name === 'price_unit' ? isPriced : name === 'discount' ? isDiscounted : name !== 'product_id' && isTyped(name);
  // A discount is off its price. Others may have saved another one of either meanwhile, so both go together.
  const isRepriced = 'price_unit' in told || 'discount' in told;
  const figures = isRepriced && { price_unit: line.price_unit, discount: line.discount };
  const due = Object.entries({ ...figures, ...told }).filter(([name]) => !stays(name));
  return { ...Object.fromEntries(due), ...(isDiscounted && { price_subtotal: undefined }) };
}

/** Which figures of a saved line were agreed: they stand as they were read, and the server would make others of it. */
async function agreedFigures(
  odoo: OdooProvider,
  kind: LineKind,
  line: Held<OrderLine>,
  { read, readOrder }: LineQuestion,
): Promise<readonly string[]> {
  const standing = (['price_unit', 'discount'] as const).filter((name) => line[name] === read(name));
  if (!isSavedId(line.id) || !standing.length) return [];
  const valuesOf = (names: readonly string[], value: Question['read']) =>
    Object.fromEntries(names.map((name) => [name, value(name)]));
  const former = valuesOf(['id', 'product_id', 'product_uom', kind.taxes, kind.quantity], read);
  const usual = await quantityTerms(odoo, kind, former, valuesOf(kind.pricedBy, readOrder));
  return standing.filter((name) => Math.abs((line[name] || 0) - (usual[name] || 0)) > ROUNDING);
}

/**
 * Another partner brings an order other terms, and other taxes to its saved lines. Priced anew are only those lines whose
 * product or quantity was chosen here.
 */
export function partnerRules(
  odoo: OdooProvider,
  kind: LineKind,
  lines: () => LineEditor<OrderLine>,
): Pick<Field<Order>, 'changed' | 'asks'> {
  return {
    changed: () => kind.terms,
    asks: async (order, { isTyped, read: readOrder }) => {
      const editor = lines();
      const saved = await editor.savedLines();
      // The order's own partner, chosen again after another one, leaves it the terms that it has.
      const told = isTyped('partner_id')
        ? await partnerTerms(odoo, kind, order, saved)
        : { order: {}, lines: new Map() };
      const terms = { ...order, ...told.order };
      const taxes = [...told.lines].map(([id, values]) => ({ id, values }));
      const price = async (line: OrderLine): Promise<Told<OrderLine>[]> => {
        const isChosen = !isSavedId(line.id) || editor.turnOf(line, 'product_id');
        const from = isChosen ? 'product_id' : editor.turnOf(line, kind.quantity) && kind.quantity;
        const isTyped = (name: string) => !!editor.turnOf(line, name)?.isByHand;
        const read = (name: string) => saved.find(({ id }) => id === line.id)?.[name as keyof OrderLine];
        if (!from) return [];
        const question = { from, isTyped, read, readOrder };
        return [{ id: line.id, from, values: await offered(odoo, kind, line, terms, question) }];
      };
      // A line that is closed meanwhile has the former partner's price.
      const prices = async (): Promise<Told<OrderLine>[]> => {
        const asked = editor.sent();
        const told = await Promise.all(editor.rows().map(price));
        return isSameState(asked, editor.sent()) ? told.flat() : prices();
      };
      const named = [...taxes, ...(await prices())].map(({ values, ...line }) => ({
        ...line,
        values: withTaxNames(values, kind, editor),
      }));
      return { ...told.order, order_line: named };
    },
  };
}

function withTaxNames(line: Partial<OrderLine>, { taxes }: LineKind, { form }: LineEditor<OrderLine>) {
  if (!(taxes in line)) return line;
  const names = new Map(form.choices.of(taxes));
  return { ...line, [taxes]: linkedIds(line[taxes]).map((id): IdNamePair => [id, names.get(id) ?? '']) };
}
