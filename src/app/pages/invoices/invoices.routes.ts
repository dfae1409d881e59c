import type { Routes } from '@angular/router';
import { soon } from '../soon/soon';

/** Below "/app/sales" and "/app/purchases" alike: invoices and payments. */
export const invoiceRoutes: Routes = [
  ...soon('invoices', 'invoice-view/:id', 'payments', 'payment-view/:id', 'payment-add', 'payment-edit/:id'),
];
