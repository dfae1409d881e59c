/*
 * Leads the addresses of requests and offers to their screens, each loaded by a dynamic import
 * when its route is opened. The `:id` in the two view routes names the record to show.
 */
import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/** Requests to the network, and their offers. */
export const requestRoutes: Routes = [
  {
    path: 'network-orders',
    children: [
      startsAt('network-orders'),
      {
        path: 'network-orders',
        loadComponent: () => import('./network-order-list/network-order-list.page').then((m) => m.NetworkOrderListPage),
      },
      {
        path: 'network-order-view/:id',
        loadComponent: () => import('./network-order-view/network-order-view.page').then((m) => m.NetworkOrderViewPage),
      },
      {
        path: 'network-order-add',
        loadComponent: () => import('./network-order-add/network-order-add.page').then((m) => m.NetworkOrderAddPage),
      },
    ],
  },
  {
    path: 'my-account',
    children: [
      startsAt('/'),
      {
        path: 'my-network-orders-offer-view/:id',
        // This page lies in the folder of the requests, but its address is under `my-account`;
        // links to it have to start there.
        loadComponent: () => import('./offer-view/offer-view.page').then((m) => m.MyNetworkOrdersOfferViewPage),
      },
    ],
  },
];
