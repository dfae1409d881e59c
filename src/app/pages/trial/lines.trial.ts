/*
 * Takes a sales order through three pages: a list, a view and an edit form. Each extends a base
 * page and describes its data in `table`, and the addresses in those tables lead from the list to
 * the view and on to the form. The view and the form share `lineFields` and `lineCard`, so a line
 * is read and drawn alike in both. In the form, the line editor is created first and then handed
 * to `table` as the editor of `order_line`.
 */
import { Component } from '@angular/core';
import type { IdNamePair, Pair } from '@core/server/types';
import { readRecord, readRecords } from '@data/erp/read-records';
import type { SumRow } from '@ui/basics/sums/sums.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { injectLineEditor } from '@ui/records/lines/line-editor';
import { LineEditorComponent } from '@ui/records/lines/line-editor.component';
import { LineListComponent } from '@ui/records/lines/line-list.component';
import type { LineCard } from '@ui/records/lines/line-table';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { CounterComponent } from '@ui/records/record-view/counter.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';

/** A record with lines, sums and counters. */
interface Order {
  id: number;
  name: string;
  state: string;
  partner_id: Pair;
  date_order: string;
  /**
   * `false` is how the server sends an empty date.
   */
  validity_date: string | false;
  /**
   * Holds ids only; the lines themselves are read separately with `lineFields`.
   */
  order_line: number[];
  amount_untaxed: number;
  amount_total: number;
}

/**
 * `price_subtotal` is optional because an edit of the product, quantity or price blanks it.
 */
interface Line {
  id: number;
  name: string;
  product_id: Pair;
  product_uom_qty: number;
  price_unit: number;
  /**
   * May mix bare ids with id and name pairs; only the pairs carry a text that can be shown.
   */
  tax_id: (number | IdNamePair)[];
  price_subtotal?: number;
}

const orderFields = ['name', 'state', 'partner_id', 'date_order', 'order_line', 'amount_untaxed', 'amount_total'];
const lineFields = ['name', 'product_id', 'product_uom_qty', 'price_unit', 'tax_id', 'price_subtotal'];
const lineCard: LineCard<Line> = {
  heading: 'CRM_SALE_ORDENLINE',
  // `flatMap` keeps the names and drops bare ids: `[5, [7, 'Tax 21%']]` gives `Tax 21%`, and a
  // line with ids alone gives an empty text.
  rows: (line) => [
    ['CRM_SALE_ORDENLINE_QTY', String(line.product_uom_qty)],
    ['CRM_SALE_ORDENLINE_PRICEUNIT', line.price_unit],
    ['CRM_SALE_ORDENLINE_TAX', line.tax_id.flatMap((tax) => (Array.isArray(tax) ? tax[1] : [])).join(', ')],
    ['CRM_SALE_ORDENLINE_SUBTOTAL', line.price_subtotal, 'total'],
  ],
};

@Component({
  selector: 'app-trial-orders',
  imports: [RecordCardDirective, RecordListComponent],
  template: `
    <record-list heading="Orders" [page]="this">
      <ng-template [recordCard]="table" let-order>
        <article class="quor-card">
          <button type="button" class="card-text" (click)="openRecord(order.id)">{{ order.name }}</button>
        </article>
      </ng-template>
    </record-list>
  `,
  styleUrl: '../../../theme/erp/page-list.css',
})
export class OrderListTrialPage extends RecordListPage<Order> {
  protected override readonly table: ListTable<Order> = {
    model: 'sale.order',
    fields: ['name'],
    // The terms are joined by "and", the default for a domain: draft orders that are no cart and
    // have at least one line.
    domain: () => [
      ['state', '=', 'draft'],
      ['is_cart', '=', false],
      ['order_line', '!=', false],
    ],
    groups: [[2, 'Customer', 'partner_id']],
    sums: [
      { field: 'amount_untaxed', label: 'CRM_AMOUNTUNTAXE', as: 'number' },
      { field: 'amount_total', label: 'COMUN_TOTAL' },
    ],
    viewAddress: '/trial/order/',
  };
}

@Component({
  selector: 'app-trial-order',
  imports: [CounterComponent, FieldRowComponent, LineListComponent, RecordTabDirective, RecordViewComponent],
  template: `
    <record-view heading="Order" [page]="this">
      <ng-template [recordTab]="table" let-order>
        <app-field-row label="CRM_COMUN_ACTIONS">
          <app-counter icon="cart-outline" label="Lines" [count]="order.order_line.length" (open)="showLines()" />
          <app-counter icon="receipt-outline" label="Invoices" [count]="0" />
        </app-field-row>
        <app-field-row label="CRM_COMUN_CLIENT" [value]="order.partner_id" />
      </ng-template>
      <ng-template label="CRM_PRODUCTS" [recordTab]="table" [totals]="totals">
        <line-list [lines]="lines" [card]="lineCard" />
      </ng-template>
    </record-view>
  `,
})
export class OrderViewTrialPage extends RecordViewPage<Order> {
  protected override readonly table: ViewTable<Order> = {
    model: 'sale.order',
    fields: orderFields,
    picture: () => 'assets/imgs/placeholder.svg',
    // An unset link is falsy and is passed on as it is, because indexing into it would fail or
    // give nothing useful; `[7, 'Shop']` gives `Shop`.
    subtitle: ({ partner_id }) => partner_id && partner_id[1],
    badge: ({ state }) => ({ text: state }),
    editAddress: '/trial/order-edit/',
  };

  protected readonly lineCard = lineCard;
  /**
   * Hands `related` a function that goes from an order to its lines: with `order_line` as `[4,
   * 9]`, `readRecords` is asked for those two ids.
   */
  protected readonly lines = this.related(({ order_line }) =>
    readRecords<Line>(this.odoo, 'sale.order.line', order_line, lineFields),
  );
  /**
   * The tab receives the function itself. Both amounts are the order's own fields and are not
   * added up from the lines, so they do not depend on `lines` having been read.
   */
  protected readonly totals = (order: Order): SumRow[] => [
    ['CRM_AMOUNTUNTAXE', order.amount_untaxed],
    ['COMUN_TOTAL', order.amount_total, 'total'],
  ];

  /**
   * The counter opens the tab by its label, so this key has to equal the `label` of the second
   * template; renaming one means renaming the other.
   */
  protected showLines(): void {
    this.view.tab.set('CRM_PRODUCTS');
  }
}

/**
 * A stored subtotal stops fitting once its factors change: 2 at 10 gives 20, which is wrong as
 * soon as the quantity is 3. The key is present with `undefined` so that it can overwrite the old
 * number, which an empty object could not do.
 */
const noSubtotal = () => ({ price_subtotal: undefined });

@Component({
  selector: 'app-trial-order-edit',
  imports: [LineEditorComponent, RecordEditComponent],
  template: `<record-edit editTitle="Edit order" [page]="this"><line-editor after [editor]="lines" /></record-edit>`,
})
export class OrderEditTrialPage extends RecordEditPage<Order> {
  /**
   * Has to stand above `table`, which reads `this.lines` while the fields are being initialised.
   * Spreading `lineCard` brings in the heading and rows that the view uses as well.
   */
  protected readonly lines = injectLineEditor<Line>({
    ...lineCard,
    model: 'sale.order.line',
    fields: lineFields,
    addTitle: 'CRM_SALE_ORDENLINE_ADD',
    editTitle: 'CRM_SALE_ORDENLINE_EDIT',
    // A new line starts with a quantity of 1. `product_uom` has no field in the form below, so its
    // value is set here alone.
    blank: () => ({ product_uom_qty: 1, product_uom: 1 }),
    form: {
      product_id: {
        kind: 'one',
        label: 'CRM_SALE_ORDENLINE_NAME',
        model: 'product.product',
        required: true,
        // The cast is needed because the form does not know the type of its values;
        // `productValues` takes the pair apart and so needs a chosen product.
        changed: ({ product_id }) => this.productValues(product_id as IdNamePair),
      },
      name: { kind: 'text', label: 'CRM_SALE_ORDENLINE_DESC', required: true },
      product_uom_qty: { kind: 'number', label: 'CRM_SALE_ORDENLINE_QTY', half: true, changed: noSubtotal },
      price_unit: { kind: 'number', label: 'CRM_SALE_ORDENLINE_PRICEUNIT', half: true, changed: noSubtotal },
      tax_id: { kind: 'several', label: 'CRM_SALE_ORDENLINE_TAX', model: 'account.tax' },
    },
  });

  protected override readonly table: EditTable<Order> = {
    model: 'sale.order',
    form: {
      partner_id: { kind: 'one', label: 'CRM_COMUN_CLIENT', model: 'res.partner', required: true },
      date_order: { kind: 'dayOfTime', label: 'Ordered', half: true },
      validity_date: { kind: 'day', label: 'Valid until', half: true },
      order_line: { kind: 'lines', editor: this.lines },
    },
  };

  /**
   * Turns the chosen product into values for the line: `[12, 'Lamp']` with a `list_price` of 30
   * gives the name `Lamp`, a `price_unit` of 30 and no subtotal. If no product comes back,
   * `price_unit` is `undefined` while the name is still filled in.
   */
  private async productValues([id, name]: IdNamePair): Promise<object> {
    const product = await readRecord<{ list_price: number }>(this.odoo, 'product.product', id, ['list_price']);
    return { name, price_unit: product?.list_price, ...noSubtotal() };
  }
}
