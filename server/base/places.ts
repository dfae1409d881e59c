/*
 * Declares countries, their states, currencies and languages as models that list by name and share
 * one access rule, `keptBy(nobody)`. A country and its states are joined by `country_id` alone:
 * `state_ids` names that field as a string, so renaming it means changing both models.
 */
import type { Declaration } from '../orm/declaration.ts';
import { allOf, booleans, chars, floats, integers, many2one, one2many } from '../orm/fields.ts';
import { keptBy, nobody } from '../orm/rights.ts';

export const places: Record<string, Declaration> = {
  'res.country': {
    order: 'name',
    fields: allOf(chars('name code'), integers('phone_code'), {
      state_ids: one2many('res.country.state', 'country_id'),
    }),
    access: keptBy(nobody),
  },
  'res.country.state': {
    order: 'name',
    fields: allOf(chars('name code'), {
      country_id: many2one('res.country'),
    }),
    access: keptBy(nobody),
  },
  'res.currency': {
    order: 'name',
    fields: allOf(chars('name symbol position'), floats('rounding rate')),
    access: keptBy(nobody),
  },
  'res.lang': {
    order: 'name',
    fields: allOf(chars('name code iso_code direction'), booleans('active')),
    access: keptBy(nobody),
  },
};
