import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import {
  type NetworkOrder,
  networkOrderSaleOrderModel,
  networkOrderSpecializationModel,
} from './network-orders.models';
import { withRelated } from '../related-reads';

/** Completes what people ask of the network. */
@Injectable({ providedIn: 'root' })
export class NetworkOrdersDataService {
  private readonly odoo = inject(OdooProvider);

  /** The request with its specializations and the offers made for it; null when they can't be read. */
  async getNetworkOrderIds(request: NetworkOrder | null | undefined): Promise<NetworkOrder | null> {
    if (!request) return null;
    const { specialization_ids, offer_ids } = request;
    return withRelated(request, {
      specializations: () => this.read('gravon.specialization', specialization_ids, networkOrderSpecializationModel),
      offers: () => this.read('sale.order', offer_ids, networkOrderSaleOrderModel),
    });
  }

  private read<T>(model: string, ids: number[], fields: readonly string[]): Promise<T[]> {
    return this.odoo.call<T[]>(model, 'read', [ids, fields], {}, true);
  }
}
