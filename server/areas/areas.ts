/*
 * Gathers the areas into one ordered list for the rest of the server. The order matters, so an
 * area that extends another's models has to stand behind it.
 */
import { account } from './account/account.ts';
import { accounting } from './accounting/accounting.ts';
import { reports } from './accounting/reports/reports.ts';
import type { Area } from '../area.ts';
import { base } from '../base/base.ts';
import { crm } from './crm/crm.ts';
import { events } from './events/events.ts';
import { helpdesk } from './helpdesk/helpdesk.ts';
import { messaging } from './messaging/messaging.ts';
import { threads } from './messaging/threads.ts';
import { network } from './network/network.ts';
import { products } from './products/products.ts';
import { projects } from './projects/projects.ts';
import { purchases } from './purchases/purchases.ts';
import { requests } from './requests/requests.ts';
import { sales } from './sales/sales.ts';
import { shop } from './shop/shop.ts';
import { todo } from './todo/todo.ts';
import { wall } from './wall/wall.ts';

/** A later area may add to the models of an earlier one. */
const declared: Area[] = [
  base,
  messaging,
  products,
  network,
  events,
  requests,
  wall,
  crm,
  sales,
  purchases,
  accounting,
  reports,
  projects,
  helpdesk,
  todo,
  shop,
  account,
];

/**
 * `threads` makes an area out of the ones declared above, so it takes the list without itself. Its
 * own area comes last, where it may add to the models of all the others.
 */
export const areas: Area[] = [...declared, threads(declared)];
