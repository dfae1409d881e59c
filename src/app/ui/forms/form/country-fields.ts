import type { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import { withoutName } from '@data/erp/relation-commands';
import type { Field, FormFields } from './form-fields';

/** Where a group is unless its founder says otherwise. */
export const PRESET = { name: 'México', country: 157, state: 484 };

/**
 * The two fields of a form for a country and one of its states, under the given names; `more` changes their
 * entries. An untouched form starts with the preset ones.
 */
export function countryFields<T>(
  odoo: Pick<OdooProvider, 'callPublic'>,
  country: keyof T & string,
  state: keyof T & string,
  more: { country?: Partial<Field<T>>; state?: Partial<Field<T>> } = {},
): FormFields<T> {
  const countryField: Field<T> = {
    kind: 'one',
    label: 'COMUN_COUNTRY',
    model: 'res.country',
    search: () => ({ limit: 0 }),
    // The name is that of one language only.
    preselect: (all) => all.find(([, name]) => name === PRESET.name) ?? all.find(([id]) => id === PRESET.country),
    ...more.country,
  };
  const stateField: Field<T> = {
    kind: 'one',
    label: 'COMUN_STATE',
    follows: [country],
    choices: ({ values }) => {
      const id = withoutName(values[country]);
      const args = ['', [['country_id', '=', id]]];
      return id ? odoo.callPublic<IdNamePair[]>('res.country.state', 'name_search', args, { limit: 0 }) : [];
    },
    preselect: (states) => states.find(([id]) => id === PRESET.state),
    ...more.state,
  };
  return { [country]: countryField, [state]: stateField } as FormFields<T>;
}
