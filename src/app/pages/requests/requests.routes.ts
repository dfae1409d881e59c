import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** Requests to the network, and their offers. */
export const requestRoutes: Routes = [
  ...guarded(
    {
      path: 'network-orders',
      children: [startsAt('network-orders'), ...soon('network-orders', 'network-order-view/:id', 'network-order-add')],
    },
    { path: 'my-account', children: [startsAt('/'), ...soon('my-network-orders-offer-view/:id')] },
  ),
];
