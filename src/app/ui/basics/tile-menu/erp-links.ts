import type { TileLink } from './tile';

/** The sales lists, as the side menu and "My Business" unfold them. */
export const SALES_LINKS: readonly TileLink[] = [
  { label: 'SALES_DASHBOARD_LEADS', address: '/app/sales/leads', icon: 'bulb-outline' },
  { label: 'SALES_DASHBOARD_OPPORTUNITYS', address: '/app/sales/opportunitys', icon: 'star-outline' },
  { label: 'SALES_DASHBOARD_QUOTATIONS', address: '/app/sales/quotations', icon: 'podium-outline' },
  { label: 'SALES_DASHBOARD_INVOICES_CLIENT', address: '/app/sales/invoices', icon: 'receipt-outline' },
  { label: 'SALES_DASHBOARD_CUSTOMERS', address: '/app/sales/clients', icon: 'people-outline' },
  { label: 'SALES_DASHBOARD_SALE_PAYMENTS', address: '/app/sales/payments', icon: 'cash-outline' },
];

/** The same for purchases. */
export const PURCHASES_LINKS: readonly TileLink[] = [
  { label: 'PURCHASES_DASHBOARD_QUOTATIONS_TITLE', address: '/app/purchases/quotations', icon: 'podium-outline' },
  { label: 'PURCHASES_DASHBOARD_ORDERS_TITLE', address: '/app/purchases/orders', icon: 'cart-outline' },
  { label: 'SALES_DASHBOARD_INVOICES_PROVIDER', address: '/app/purchases/invoices', icon: 'receipt-outline' },
  { label: 'CRM_PRODUCTS', address: '/app/purchases/products', icon: 'basket-outline' },
  // Vendors are listed in the sales area.
  { label: 'CRM_VENDORS', address: '/app/sales/partners', icon: 'people-outline' },
];
