import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { DateTool } from '@core/tools/date-tool';
import { withRelated } from '../related-reads';
import {
  type NetworkOrder,
  type NewNetworkOrder,
  networkOrderSaleOrderModel,
  networkOrderSpecializationModel,
} from './network-orders.models';

/** Posts, completes and withdraws what people ask of the network. */
@Injectable({ providedIn: 'root' })
export class NetworkOrdersDataService {
  private readonly odoo = inject(OdooProvider);

  /** The request with its specializations and the offers made for it; null when there is no request. */
  async getNetworkOrderIds(request: NetworkOrder | null | undefined): Promise<NetworkOrder | null> {
    if (!request) return null;
    const { specialization_ids, offer_ids } = request;
    return withRelated(request, {
      specializations: () => this.read('gravon.specialization', specialization_ids, networkOrderSpecializationModel),
      offers: () => this.read('sale.order', offer_ids, networkOrderSaleOrderModel),
    });
  }

  /** Rejects unless the server has taken it. */
  async create(request: NewNetworkOrder): Promise<true> {
    const form = new URLSearchParams({
      no_description: request.description,
      no_city: request.city,
      no_specializations: request.specializations.join(','),
      no_country: String(request.country || ''),
      no_state: String(request.state || ''),
      no_expiration_date: request.expiry || DateTool.getThisDayNoHour(),
    });
    const reply = await this.odoo.sendRequestNormal<{ status?: unknown } | null>('/app/network_order/create', form);
    if (!reply?.status) throw new Error('The request was not taken.');
    return true;
  }

  /** Its offers are cancelled with it. */
  cancel(id: number): Promise<unknown> {
    return this.odoo.sendRequest('/website_request/network_order/cancel', { no_id: id });
  }

  private read<T>(model: string, ids: number[], fields: readonly string[]): Promise<T[]> {
    return this.odoo.call<T[]>(model, 'read', [ids, fields], {}, true);
  }
}
