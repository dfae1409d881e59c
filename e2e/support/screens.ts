import type { Page } from 'playwright-core';
import type { Client } from '../../server/http/client.ts';
import type { Value, Values } from '../../server/orm/values.ts';

/** How a screen is opened on the sample data. */
export interface Opening {
  url: string;
  /** What its opener hands over with the navigation. */
  state: Values;
}

type Ask<T> = (demo: Client) => T | Promise<T>;

const DEMO = 2;
const AMOUNTS = ['amount_untaxed', 'amount_tax', 'amount_total'];

/** The id of the first record that matches. */
function first(model: string, ...domain: Value[]): Ask<Value> {
  return async (demo) => {
    const [record] = (await demo.call(model, 'search_read', [domain, ['id'], 0, 1])) as Values[];
    if (!record) throw new Error(`The sample data has no ${model} with ${JSON.stringify(domain)}.`);
    return record['id'];
  };
}

const group = (type: string) => first('generic.group', ['group_type', '=', type]);
const payment = (side: string) => first('account.payment', ['partner_type', '=', side], ['state', '=', 'draft']);
const product = first('product.template', ['type', '=', 'product']);

/** What stands for an address' parameter; a record's view and its form share a row: see `subjectOf`. */
export const PARAMETERS: Record<string, Ask<Value>> = {
  'accounting/entries': first('account.move'),
  'business/business': group('company'),
  'chat/communication-messenger': first('mail.channel', ['channel_type', '=', 'chat']),
  'community/community': first('res.partner', ['website_published', '=', true]),
  'events/event': first('event.event'),
  'genericgroups/genericgroup': first('generic.group', ['create_uid', '=', DEMO]),
  'groups/group': group('group'),
  'helpdesks/helpdesk': first('helpdesk.team'),
  'helpdesks/ticket': first('helpdesk.ticket'),
  'helpdesks/tickets': first('helpdesk.team'),
  'my-account/my-network-orders-offer': first('sale.order', ['network_order_id', '!=', false]),
  'my-events/my-event': first('event.event', ['website_published', '=', true]),
  'network-orders/network-order': first('network.order'),
  'organizations/organization': group('club'),
  'professionals/professional': first('res.users', ['member_of_ids', '!=', false]),
  'profile/profile': first('res.partner', ['user_ids', 'in', [DEMO]]),
  'projects/project': first('project.project', ['message_ids', '!=', false]),
  'projects/task': first('project.task'),
  'projects/tasks': first('project.project', ['task_count', '>', 3]),
  'purchases/invoice': first('account.invoice', ['type', '=', 'in_invoice']),
  'purchases/order': first('purchase.order', ['state', '=', 'purchase']),
  'purchases/payment': payment('supplier'),
  'purchases/product': product,
  'purchases/quotation': first('purchase.order', ['state', '=', 'draft']),
  'sales/client': first('res.partner', ['customer', '=', true]),
  'sales/invoice': first('account.invoice', ['type', '=', 'out_invoice']),
  'sales/lead': first('crm.lead', ['type', '=', 'lead']),
  'sales/opportunity': first('crm.lead', ['type', '=', 'opportunity']),
  'sales/partner': first('res.partner', ['supplier', '=', true]),
  'sales/payment': payment('customer'),
  'sales/product': product,
  'sales/quotation': first('sale.order', ['state', '=', 'draft'], ['is_cart', '=', false]),
  'services/service': first('product.template', ['type', '=', 'service'], ['create_uid', '=', DEMO]),
  'todo/notebook': first('note.book'),
  'todo/review': first('note.note', ['its_minute', '=', true]),
  'todo/task': first('note.note', ['its_minute', '=', false], ['its_template', '=', false], ['user_id', '=', DEMO]),
  // The word of a tab, where the other rows of "todo/task" have an id.
  '/app/todo/task/:update': () => 'reviews',
};

/** The screens that are nothing without what their opener hands over. */
export const STATES: Record<string, Ask<Values>> = {
  '/reset-password': async (demo) => {
    await demo.rpc('/web/app/reset_password', { login: 'ana' });
    const [{ link }] = (await demo.get('/mails')) as unknown as { link: string }[];
    return { token: new URL(link, demo.url).searchParams.get('token') };
  },
  '/app/wall/comment': async (demo) => {
    const { news } = (await demo.rpc('/app/wall', { page: 1, news: 'news', wall_id: false })) as { news: Values[] };
    return { data: news[0] };
  },
  '/app/contact-information': () => ({ data: { id: 1 }, gravonGenericGroup: 1 }),
  '/app/onepage/onepage': async (demo) => {
    const fields = {
      website_sale_order: [...AMOUNTS, { website_order_line: [] }],
      contact: ['display_name', 'contact_address'],
      acquirers: ['name', 'provider', 'pre_msg'],
    };
    return { data: await demo.get(`/app/shop/payment?fields=${JSON.stringify(fields)}`) };
  },
  '/app/onepage/onepage-confirmation': async (demo) => {
    const fields = [...AMOUNTS, 'amount_service_commission', 'product_id', 'cart_quantity', 'payment_acquirer_id'];
    return {
      data: { order: await demo.call('sale.order', 'search_read', [[['name', 'like', 'CAR-']], fields, 0, 1]) },
    };
  },
};

/** An address' row in `PARAMETERS`: its own, else "sales/lead" for "/app/sales/lead-view/:id" and its form. */
export const subjectOf = (address: string) =>
  address in PARAMETERS ? address : address.replace(/^\/app\/|(-view|-edit)?\/:\w+$/g, '');

/** Finds the record and the state for one of `screenAddresses()`. */
export async function openingOf(demo: Client, address: string): Promise<Opening> {
  const state = (await STATES[address]?.(demo)) ?? {};
  if (!address.includes(':')) return { url: address, state };
  const parameter = PARAMETERS[subjectOf(address)];
  if (!parameter) throw new Error(`PARAMETERS in e2e/support/screens.ts has no row "${subjectOf(address)}".`);
  return { url: address.replace(/:\w+/, String(await parameter(demo))), state };
}

let navigationId = -1;

/** Opens a screen inside the running app, in place of all living pages. */
export function openScreen(page: Page, { url, state }: Opening): Promise<void> {
  // The kit takes a falling number for a return, and a return to a page that doesn't live ends the others.
  const entry: unknown = { ...state, navigationId: --navigationId };
  return page.evaluate(
    ({ url, entry }) => {
      history.pushState({}, '', url);
      dispatchEvent(new PopStateEvent('popstate', { state: entry }));
    },
    { url, entry },
  );
}
