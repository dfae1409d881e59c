/*
 * Maps the state codes of network orders, sale orders and offers to text keys, and those of
 * network orders to badge tones as well.
 */
import { codeLabel } from '../code-label';
import { codeTone } from '../code-tone';

export const networkOrderState = codeLabel({
  on_hold: 'ORDERSNETWORK_STATE_ONHOLD',
  negotiation: 'ORDERSNETWORK_STATE_NEGOTIATION',
  cancel: 'ORDERSNETWORK_STATE_CANCELED',
  won: 'ORDERSNETWORK_STATE_WON',
});

/**
 * Covers the same four codes as `networkOrderState`; a new state needs an entry in both.
 */
export const networkOrderTone = codeTone({
  waiting: ['on_hold'],
  underWay: ['negotiation'],
  settled: ['won'],
  failed: ['cancel'],
});

/** States of a sale order or an offer. */
export const salesStatus = codeLabel({
  draft: 'SALE_VIEW_STATUS_DRAFT',
  sent: 'SALE_VIEW_STATUS_SENT',
  sale: 'SALE_VIEW_STATUS_SALE',
  done: 'SALE_VIEW_STATUS_DONE',
  cancel: 'SALE_VIEW_STATUS_CANCEL',
  offer: 'SALE_VIEW_STATUS_OFFER',
  offer_confirm: 'SALE_VIEW_STATUS_OFFER_CONFIRM',
});
