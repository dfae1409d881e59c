import type { Routes } from '@angular/router';
import { soon } from '../soon/soon';

/** Below "/app/sales" and "/app/purchases" alike. */
export const productRoutes: Routes = [...soon('products', 'product-view/:id')];
