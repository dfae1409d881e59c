import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Pair } from '@core/server/types';
import { CrmDataService } from '../erp/crm-data.service';
import { withRelated } from '../related-reads';
import type { AcquirerMessages, SaleOrder } from './sales.models';

const MESSAGES = ['pending_msg', 'done_msg', 'cancel_msg', 'error_msg'];

/** Completes the offers that people get for their requests. */
@Injectable({ providedIn: 'root' })
export class SalesDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly crm = inject(CrmDataService);

  /**
   * The order with its lines, payment and payment messages; null when there is no order.
   * The names of the taxes may come later: read `tax_id` of `live(line)`.
   */
  async getSalesIds(order: SaleOrder | null | undefined): Promise<SaleOrder | null> {
    if (!order) return null;
    return withRelated(order, {
      orderLines: () => this.crm.getProductData(order.order_line),
      transaction: () => this.readTransaction(order.name),
      acquirer: () => this.readAcquirer(order.payment_acquirer_id),
    });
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
    const args = [acquirer ? acquirer[0] : null, MESSAGES];
    const [messages] = await this.odoo.call<AcquirerMessages[]>('payment.acquirer', 'read', args, {}, true);
    return messages;
  }
}
