import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair, Pair } from '@core/server/types';
import { change } from '../live-record';
import { type AcquirerMessages, type SaleOrder, type SaleOrderLine, saleorderlineModel } from './sales.models';
import { withRelated } from '../related-reads';

const MESSAGES = ['pending_msg', 'done_msg', 'cancel_msg', 'error_msg'];

/** Completes the offers that people get for their requests. */
@Injectable({ providedIn: 'root' })
export class SalesDataService {
  private readonly odoo = inject(OdooProvider);

  /**
   * The order with its lines, payment and payment messages; null when they can't be read.
   * The names of the taxes may come later: read `tax_id` of `live(line)`.
   */
  async getSalesIds(order: SaleOrder | null | undefined): Promise<SaleOrder | null> {
    if (!order) return null;
    return withRelated(order, {
      orderLines: () => this.readLines(order.order_line),
      transaction: () => this.readTransaction(order.name),
      acquirer: () => this.readAcquirer(order.payment_acquirer_id),
    });
  }

  private async readLines(ids: number[]): Promise<SaleOrderLine[]> {
    const lines = await this.read<SaleOrderLine>('sale.order.line', ids, saleorderlineModel);
    for (const line of lines) void this.nameTaxes(line);
    return lines;
  }

  private async nameTaxes(line: SaleOrderLine): Promise<void> {
    try {
      change(line, {
        tax_id: await this.odoo.call<IdNamePair[]>('account.tax', 'name_get', [line.tax_id], {}, true),
      });
    } catch (error) {
      console.error(error);
    }
  }

  private async readTransaction(reference: string) {
    const { records } = await this.odoo.searchRead<{ id: number; state: string }>(
      'payment.transaction',
      [['reference', '=', reference]],
      ['state'],
      0,
      true,
    );
    return records[0];
  }

  /** The server is asked for an order without an acquirer too. */
  private async readAcquirer(acquirer: Pair): Promise<AcquirerMessages | undefined> {
    const [messages] = await this.read<AcquirerMessages>('payment.acquirer', acquirer ? acquirer[0] : null, MESSAGES);
    return messages;
  }

  private read<T>(model: string, ids: unknown, fields: readonly string[]): Promise<T[]> {
    return this.odoo.call<T[]>(model, 'read', [ids, fields], {}, true);
  }
}
