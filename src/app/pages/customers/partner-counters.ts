import type { TextKey } from '@core/i18n/text-key';
import type { ClientCounters, ClientRow } from '@data/erp/clients.models';
import { amount } from '@ui/basics/filters/amount.pipe';
import type { IconName } from '@ui/basics/icon/icons';

export type CounterName = keyof ClientCounters;

/** How one of a partner's counters looks, on its card and on its view. */
interface PartnerCounter {
  field: CounterName;
  /** A translation key. */
  label: TextKey;
  icon: IconName;
  /** The number of the icon's colour on a card. */
  colour: number;
  /** What the partner must be to have it. */
  role?: 'customer' | 'supplier';
}

const COUNTERS: Record<CounterName, Omit<PartnerCounter, 'field'>> = {
  meeting_count: { label: 'CRM_COMUN_MEETINGS', icon: 'calendar-outline', colour: 7 },
  opportunity_count: { label: 'SALES_DASHBOARD_OPPORTUNITYS', icon: 'star-outline', colour: 2, role: 'customer' },
  total_invoiced: { label: 'CRM_SALE_ORDENLINE_INVOICED', icon: 'receipt-outline', colour: 5, role: 'customer' },
  supplier_invoice_count: {
    label: 'SALES_DASHBOARD_INVOICES_PROVIDER',
    icon: 'receipt-outline',
    colour: 5,
    role: 'supplier',
  },
  sale_order_count: { label: 'SALES_TITLE', icon: 'logo-usd', colour: 3, role: 'customer' },
  purchase_order_count: { label: 'PURCHASES_TITLE', icon: 'cart-outline', colour: 4, role: 'supplier' },
  project_count: { label: 'CRM_PARTNER_PROJECTS', icon: 'flask-outline', colour: 6 },
  task_count: { label: 'CRM_PARTNER_TASKS', icon: 'list-outline', colour: 1 },
};

const inOrder = (...fields: CounterName[]): PartnerCounter[] => fields.map((field) => ({ field, ...COUNTERS[field] }));

export const VIEW_COUNTERS = inOrder(...(Object.keys(COUNTERS) as CounterName[]));

export const CARD_COUNTERS = inOrder(
  'opportunity_count',
  'sale_order_count',
  'total_invoiced',
  'supplier_invoice_count',
  'purchase_order_count',
  'meeting_count',
  'project_count',
  'task_count',
);

/** Inside a group the card is shorter, and the same for customers and vendors. */
export const GROUP_CARD_COUNTERS: PartnerCounter[] = [
  { field: 'opportunity_count', label: 'SALES_DASHBOARD_OPPORTUNITYS', icon: 'star-outline', colour: 2 },
  { field: 'sale_order_count', label: 'SALES_DASHBOARD_QUOTATIONS', icon: 'podium-outline', colour: 3 },
];

/** Those of the counters that the partner has and its reader may see, each with its figure and how that reads. */
export function countersOf(partner: ClientRow, counters: readonly PartnerCounter[]) {
  return counters
    .filter(({ field, role }) => partner[field] !== undefined && (!role || partner[role]))
    .map((counter) => {
      const figure = partner[counter.field] || 0;
      const count = Math.max(figure, 0);
      return { ...counter, count, text: counter.field === 'total_invoiced' ? amount(figure) : String(count) };
    });
}
