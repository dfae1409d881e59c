import type { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import type { Named } from '@data/directory/records';
import type { Field } from './form-fields';

/** The field of a form for several of the network's specializations; `more` changes its entry. */
export function specializationsField<T>(
  odoo: Pick<OdooProvider, 'searchRead'>,
  more: Partial<Field<T, 'several'>> = {},
): Field<T, 'several'> {
  return {
    kind: 'several',
    label: 'SOCIAL_SPECIALIZATIONS',
    model: 'gravon.specialization',
    choices: async () => {
      const { records } = await odoo.searchRead<Named>('gravon.specialization', [], ['display_name'], 0);
      return records.map(({ id, display_name }): IdNamePair => [id, display_name]);
    },
    ...more,
  };
}
