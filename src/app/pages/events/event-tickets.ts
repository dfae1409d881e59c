/*
 * Describes the tickets of an event for two uses: as cards to be read and as lines to be edited in
 * a form. The editor spreads the card description into its own and adds how lines are read, what a
 * blank one holds and which fields its form has. Choosing a product there asks the server's
 * onchange, whose reply supplies name, price and deadline. The same constants for undecided values
 * and seats fill the blank line and that request.
 */
import { inject } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import { onchange } from '@data/erp/onchange';
import { isPair, withoutName } from '@data/erp/relation-commands';
import { EventsDataService } from '@data/events/events-data.service';
import { type EventTicket, eventTicketList } from '@data/events/events.models';
import { dateMultiFormat } from '@ui/basics/filters/date-multi-format.pipe';
import type { Held } from '@ui/forms/form/form-fields';
import { injectLineEditor, type LineEditor } from '@ui/records/lines/line-editor';
import type { LineCard } from '@ui/records/lines/line-table';

const MODEL = 'event.event.ticket';
const NO_SEATS = { seats_max: 0, seats_reserved: 0, seats_unconfirmed: 0 };
/** What a product decides, as it is sent to the server's onchange. */
const UNDECIDED = { name: false, deadline: false, price: 0 };

/** How a ticket is shown. One from the defaults has its product as a bare id, which `products` name. */
export const ticketCard = (products: () => readonly IdNamePair[] | undefined = () => []): LineCard<EventTicket> => ({
  heading: 'EVENT_TAB_TICKETS',
  // A pair such as [7, 'Entry'] gives its name at once, while a bare 7 is looked up in `products`.
  // The name stays undefined while that list isn't there or lacks the id.
  rows: ({ product_id, price, deadline, seats_max }) => [
    [
      'CRM_SALE_ORDENLINE_NAME',
      (isPair(product_id) ? product_id : products()?.find(([id]) => id === withoutName(product_id)))?.[1],
    ],
    ['EVENT_DIALOG_TICKET_LABEL_PRICE', price || false],
    ['TASK_DATE_DEADLINE', dateMultiFormat(deadline, 'DD/MM/YY', true)],
    ['EVENT_DIALOG_TICKET_LABEL_SEATS_MAX', String(seats_max || 0)],
  ],
});

/** The tickets of an event in its form. */
export function injectTicketEditor(): LineEditor<EventTicket> {
  const odoo = inject(OdooProvider);
  const events = inject(EventsDataService);
  // The card's lookup names `editor` inside its own initialiser. That holds because it runs only
  // when rows are made; asked before `injectLineEditor` has returned, it would throw.
  const editor: LineEditor<EventTicket> = injectLineEditor<EventTicket>({
    ...ticketCard(() => editor.form.choices.of('product_id')),
    model: MODEL,
    read: (ids) => events.getTicketData(ids),
    addTitle: 'EVENT_DIALOG_TICKET_ADD',
    editTitle: 'EVENT_DIALOG_TICKET_EDIT',
    blank: () => ({ ...UNDECIDED, ...NO_SEATS, product_id: 0 }),
    form: {
      product_id: {
        kind: 'one',
        label: 'CRM_SALE_ORDENLINE_NAME',
        model: 'product.product',
        choices: () => ticketProducts(odoo),
        required: true,
        silent: true,
        asks: (ticket) => onChangeProduct(odoo, ticket),
      },
      name: { kind: 'text', label: 'CRM_SALE_ORDENLINE_DESC', required: true },
      price: { kind: 'money', label: 'EVENT_DIALOG_TICKET_LABEL_PRICE' },
      seats_max: { kind: 'number', label: 'EVENT_DIALOG_TICKET_LABEL_SEATS_MAX' },
      deadline: { kind: 'day', label: 'TASK_DATE_DEADLINE' },
    },
  });
  return editor;
}

/** Only the server's own product for tickets is offered. */
async function ticketProducts(odoo: OdooProvider): Promise<IdNamePair[]> {
  const { product_id } = await odoo.call<{ product_id?: unknown }>(MODEL, 'default_get', [eventTicketList], {});
  // Without a default product there is nothing to offer, so the list is empty and the search by
  // name is spared.
  if (!product_id) return [];
  return odoo.call('product.product', 'name_search', [], { args: [['id', '=', withoutName(product_id)]], limit: 0 });
}

/** The reply holds only what differs from the values that were sent. */
async function onChangeProduct(odoo: OdooProvider, { id, product_id }: Held<EventTicket>): Promise<object | undefined> {
  const changed = await onchange(odoo, {
    model: MODEL,
    id,
    field: 'product_id',
    values: { product_id, event_id: false, ...UNDECIDED, ...NO_SEATS },
    spec: {
      product_id: '1',
      price: '1',
      seats_max: '1',
      name: '',
      deadline: '',
      seats_reserved: '',
      seats_unconfirmed: '',
    },
    context: { field_parent: 'event_id' },
  });
  if (!changed) return undefined;
  // What the reply leaves out is as it was sent: { price: 20 } becomes name false, price 20 and
  // deadline false. The seats were sent as zeros too, and what the reply says of them isn't handed
  // on.
  const { name, price, deadline } = { ...UNDECIDED, ...changed };
  return { name, price, deadline };
}
