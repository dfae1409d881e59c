/*
 * Gives the product list and the view of one product, each imported when its route is first
 * opened.
 */
import type { Routes } from '@angular/router';

/** Below "/app/sales" and "/app/purchases" alike. */
export const productRoutes: Routes = [
  { path: 'products', loadComponent: () => import('./product-list/product-list.page').then((m) => m.ProductListPage) },
  {
    path: 'product-view/:id',
    loadComponent: () => import('./product-view/product-view.page').then((m) => m.ProductViewPage),
  },
];
