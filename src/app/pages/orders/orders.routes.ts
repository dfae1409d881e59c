import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** Below "/app/sales": quotations. */
export const salesOrderRoutes: Routes = [
  ...soon('quotations', 'quotation-view/:id', 'quotation-add', 'quotation-edit/:id'),
];

/** Below "/app/purchases": its menu, requests for quotation and orders. */
export const purchaseOrderRoutes: Routes = [
  startsAt('dashboard'),
  ...soon(
    'dashboard',
    'quotations',
    'quotation-view/:id',
    'quotation-add',
    'quotation-edit/:id',
    'orders',
    'order-view/:id',
    'order-add',
    'order-edit/:id',
  ),
];
