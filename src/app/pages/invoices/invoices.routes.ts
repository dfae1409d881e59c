/*
 * Maps the addresses of invoices and payments to pages that are each loaded on first visit.
 */
import type { Routes } from '@angular/router';

/**
 * One loader for adding and editing: both routes open the same form, and only the edit address
 * brings an id.
 */
const paymentForm = () => import('./payment-edit/payment-edit.page').then((m) => m.PaymentEditPage);

/** Below "/app/sales" and "/app/purchases" alike: invoices and payments. */
export const invoiceRoutes: Routes = [
  { path: 'invoices', loadComponent: () => import('./invoice-list/invoice-list.page').then((m) => m.InvoiceListPage) },
  {
    path: 'invoice-view/:id',
    loadComponent: () => import('./invoice-view/invoice-view.page').then((m) => m.InvoiceViewPage),
  },
  { path: 'payments', loadComponent: () => import('./payment-list/payment-list.page').then((m) => m.PaymentListPage) },
  {
    path: 'payment-view/:id',
    // The payment list and this view build their links from these path names, so a renamed path
    // must change there too.
    loadComponent: () => import('./payment-view/payment-view.page').then((m) => m.PaymentViewPage),
  },
  { path: 'payment-add', loadComponent: paymentForm },
  { path: 'payment-edit/:id', loadComponent: paymentForm },
];
