/*
 * Maps the addresses of quotations, requests for quotation and purchase orders to their pages, in
 * one table for sales and one for purchases. Each page sits behind a dynamic import, so its code
 * is fetched when its address is first opened. The add and edit addresses of a record share one
 * loader, and only the edit address carries an `:id`.
 */
import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/**
 * Both quotation forms export a class named `QuotationEditPage`, so only the import path tells
 * sales from purchases. A mixed-up path would still compile and open the other form.
 */
const quotationForm = () => import('./sales/quotation-edit.page').then((m) => m.QuotationEditPage);
const requestForm = () => import('./purchases/quotation-edit.page').then((m) => m.QuotationEditPage);
const orderForm = () => import('./purchases/order-edit.page').then((m) => m.OrderEditPage);

/** Below "/app/sales": quotations. */
export const salesOrderRoutes: Routes = [
  { path: 'quotations', loadComponent: () => import('./sales/quotation-list.page').then((m) => m.QuotationListPage) },
  {
    path: 'quotation-view/:id',
    loadComponent: () => import('./sales/quotation-view.page').then((m) => m.QuotationViewPage),
  },
  { path: 'quotation-add', loadComponent: quotationForm },
  { path: 'quotation-edit/:id', loadComponent: quotationForm },
];

/** Below "/app/purchases": its menu, requests for quotation and orders. */
export const purchaseOrderRoutes: Routes = [
  startsAt('dashboard'),
  {
    path: 'dashboard',
    loadComponent: () => import('./purchases/purchases-dashboard.page').then((m) => m.PurchasesDashboardPage),
  },
  {
    path: 'quotations',
    loadComponent: () => import('./purchases/quotation-list.page').then((m) => m.QuotationListPage),
  },
  {
    path: 'quotation-view/:id',
    loadComponent: () => import('./purchases/quotation-view.page').then((m) => m.QuotationViewPage),
  },
  { path: 'quotation-add', loadComponent: requestForm },
  { path: 'quotation-edit/:id', loadComponent: requestForm },
  { path: 'orders', loadComponent: () => import('./purchases/order-list.page').then((m) => m.OrderListPage) },
  { path: 'order-view/:id', loadComponent: () => import('./purchases/order-view.page').then((m) => m.OrderViewPage) },
  { path: 'order-add', loadComponent: orderForm },
  { path: 'order-edit/:id', loadComponent: orderForm },
];
