import type { Router } from '@angular/router';
import { ownPath } from './directions';

/** What screens can be opened for beside the record of their path. Each key is an input of the screen. */
interface Scopes {
  '/app/helpdesks/ticket-add': 'helpdesk_id';
  '/app/professionals/professionals': 'member_filter_ids';
  '/app/projects/projects': 'client';
  '/app/projects/task-add': 'project_id';
  '/app/projects/tasks/0': 'client';
  '/app/purchases/invoices': 'client' | 'dataid';
  '/app/purchases/orders': 'client' | 'product';
  '/app/sales/invoices': 'client' | 'dataid';
  '/app/sales/meetings': 'client' | 'data';
  '/app/sales/opportunitys': 'client';
  '/app/sales/quotation-add': 'opportunity';
  '/app/sales/quotations': 'client' | 'opportunity' | 'product';
  '/app/services/service-add': 'generic_id';
  '/app/services/services': 'filter_id';
  '/app/todo/task/tasks': 'task_note_id' | 'task_pending';
  '/app/wall/wall-list': 'specific';
}
export type ScopedAddress = keyof Scopes;
/** The screens that can be opened for this. */
export type ScopedBy<Key> = {
  [Address in ScopedAddress]: Key extends Scopes[Address] ? Address : never;
}[ScopedAddress];

type Ids = number | readonly number[] | undefined;
export type Scope = Readonly<Record<string, Ids>>;
/** The ids that an address carries. One without a value is left out. */
export type ScopeOf<Address extends ScopedAddress> = Readonly<Partial<Record<Scopes[Address], Ids>>>;

/** What a screen must read when it can be opened for something: `class OrderListPage implements Scoped<'/app/…'>`. */
export type Scoped<Address extends ScopedAddress> = Readonly<Record<Scopes[Address], () => unknown>>;

/** The address of a screen that is opened for something: "/app/sales/quotations;client=334". */
export const scoped = <Address extends ScopedAddress>(address: Address, scope: ScopeOf<Address>): string =>
  withScope(address, scope);

/** The same for the addresses of a table, which are any text. */
export const withScope = (address: string, scope: Scope): string =>
  address +
  Object.entries(scope)
    .map(([key, ids]) => (ids === undefined ? '' : `;${key}=${String(ids)}`))
    .join('');

export const withoutScope = (address: string): string => address.split(';')[0]!;

/** What the page that is being built is opened for, as its address tells it: ";client=334", or nothing. */
export const ownScope = (router: Router): string => ownPath(router).slice(withoutScope(ownPath(router)).length);

/** By these an input reads the address: `input(undefined, { transform: idOf })`. */
export const idOf = (text?: string): number | undefined => idsOf(text)?.[0];
export const idsOf = (text?: string): number[] | undefined =>
  text
    ?.split(',')
    .map(Number)
    .filter((id) => id > 0);
