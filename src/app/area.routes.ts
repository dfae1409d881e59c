import type { Routes } from '@angular/router';
import { accountRoutes } from './pages/account/account.routes';
import { accountingRoutes } from './pages/accounting/accounting.routes';
import { customerRoutes } from './pages/customers/customers.routes';
import { directoryRoutes } from './pages/directory/directory.routes';
import { eventRoutes } from './pages/events/events.routes';
import { groupAdminRoutes } from './pages/group-admin/group-admin.routes';
import { helpdeskRoutes } from './pages/helpdesk/helpdesk.routes';
import { invoiceRoutes } from './pages/invoices/invoices.routes';
import { messagingRoutes } from './pages/messaging/messaging.routes';
import { purchaseOrderRoutes, salesOrderRoutes } from './pages/orders/orders.routes';
import { pipelineRoutes } from './pages/pipeline/pipeline.routes';
import { productRoutes } from './pages/products/products.routes';
import { profileRoutes } from './pages/profiles/profiles.routes';
import { projectRoutes } from './pages/projects/projects.routes';
import { requestRoutes } from './pages/requests/requests.routes';
import { searchRoutes } from './pages/search/search.routes';
import { shopRoutes } from './pages/shop/shop.routes';
import { TabsPage } from './pages/tabs/tabs.page';
import { todoRoutes } from './pages/todo/todo.routes';
import { wallRoutes } from './pages/wall/wall.routes';

/**
 * Every address under "/app/", in the order in which the screens are fetched in the background. The route files come
 * with this one, so that a screen is one request away.
 */
export const areaRoutes: Routes = [
  {
    path: 'app',
    component: TabsPage,
    children: [
      ...wallRoutes,
      ...directoryRoutes,
      ...messagingRoutes,
      ...searchRoutes,
      ...profileRoutes,
      ...groupAdminRoutes,
      ...eventRoutes,
      ...requestRoutes,
      ...shopRoutes,
      ...todoRoutes,
      ...projectRoutes,
      ...helpdeskRoutes,
      ...accountingRoutes,
      ...accountRoutes,
      {
        path: 'sales',
        data: { side: 'sales' },
        children: [...pipelineRoutes, ...customerRoutes, ...productRoutes, ...salesOrderRoutes, ...invoiceRoutes],
      },
      {
        path: 'purchases',
        data: { side: 'purchases' },
        children: [...purchaseOrderRoutes, ...productRoutes, ...invoiceRoutes],
      },
    ],
  },
];
