/*
 * Checks which counters a partner shows and which fiscal rows it gets, by calling `countersOf` and
 * `fiscalRows` on plain objects, with no component and no server.
 */
import type { ClientRow } from '@data/erp/clients.models';
import { describe, expect, it } from 'vitest';
import { fiscalRows } from './client-view/fiscal-rows';
import { countersOf, GROUP_CARD_COUNTERS, VIEW_COUNTERS } from './partner-counters';

/**
 * Every counter is present as 0, so the roles alone decide: an undefined one would be left out.
 */
const NONE = Object.fromEntries(VIEW_COUNTERS.map(({ field }) => [field, 0]));
const partner = (values: Partial<ClientRow>) => ({ ...NONE, ...values }) as ClientRow;

describe("a partner's counters", () => {
  it.each([
    [{}, 'meeting project task'],
    [{ customer: true }, 'meeting opportunity total sale project task'],
    [{ supplier: true }, 'meeting supplier purchase project task'],
    [{ customer: true, supplier: true }, 'meeting opportunity total supplier sale purchase project task'],
    [{ customer: true, total_invoiced: undefined }, 'meeting opportunity sale project task'],
  ])('of %j are: %s', (roles, shown) => {
    const counters = countersOf(partner(roles), VIEW_COUNTERS);
    // The first word of each field is enough to tell them apart, and the joined text checks their
    // order too.
    expect(counters.map(({ field }) => field.split('_')[0]).join(' ')).toBe(shown);
  });

  it('inside a group are the same whatever the partner is', () => {
    // Not a customer, yet its 2 sales count: the group's counters ask for no role. The 5 purchases
    // have no counter there.
    const vendor = partner({ supplier: true, sale_order_count: 2, purchase_order_count: 5 });
    expect(countersOf(vendor, GROUP_CARD_COUNTERS).map(({ text }) => text)).toEqual(['0', '2']);
  });

  it.each([
    [1234.5, 1234.5, '$1,234.50'],
    [-20, 0, '-$20.00'],
  ])('show %d invoiced as an amount that leads on only above 0', (total_invoiced, count, text) => {
    // For -20 the count stops at 0, while the text is made from the figure itself and keeps its
    // minus.
    const counters = countersOf(partner({ customer: true, total_invoiced }), VIEW_COUNTERS);
    expect(counters.find(({ field }) => field === 'total_invoiced')).toMatchObject({ count, text });
  });
});

it('fiscal data are the filled fields that the server names; a code without a text shows as it is', () => {
  const values = {
    vat: '0991',
    identification_type: 'c',
    partner_ec_type: 'mixed',
    parterel: 'NO',
    tipoprov_ext: false as const,
  };
  // `parterel` is filled but not named here, and `tipoprov_ext` is named but false, so neither
  // gives a row.
  const provided = ['vat', 'tipoprov_ext', 'identification_type', 'partner_ec_type'];
  const rows = fiscalRows(values, provided, (key) => key);
  // `vat` is named first but comes last, as in `FISCAL_FIELDS`. The translator returns its key, so
  // 'c' shows up as the key of its text.
  expect(rows.map(({ value }) => value)).toEqual(['mixed', 'PROFILE_VIEW_LABEL_TYPEID_c', '0991']);
});
