/*
 * Turns a partner's record into rows of a label and a value. The rows follow the order of
 * `FISCAL_FIELDS`, whatever the order in which the server names the fields.
 */
import type { Translate } from '@core/i18n/inject-translate';
import type { TextKey } from '@core/i18n/text-key';
import type { CodeLabel } from '@data/code-label';
import type { Client } from '@data/erp/clients.models';
import { clientType, identificationType, providerType } from '@data/erp/labels';

/**
 * The third item, where there is one, turns a stored code into its text; the other fields show
 * their value as it is.
 */
const FISCAL_FIELDS: [field: keyof Client, label: TextKey, codes?: CodeLabel][] = [
  ['tipoprov_ext', 'PROFILE_VIEW_LABEL_TYPEPROVIDERID', providerType],
  ['parterel', 'PROFILE_VIEW_LABEL_RELPART'],
  ['partner_ec_type', 'PROFILE_VIEW_LABEL_CLIENTTYPE', clientType],
  ['identification_type', 'PROFILE_VIEW_LABEL_TYPEID', identificationType],
  ['property_account_position_id', 'PROFILE_VIEW_LABEL_FISCALPOSITION'],
  ['vat', 'PROFILE_VIEW_LABEL_FISCALID'],
];

/** A partner's fiscal data: the fields that count in the server's country and are filled. */
export function fiscalRows(partner: Partial<Client>, provided: readonly string[], translate: Translate) {
  // Filled means truthy, so false, which Odoo sends for an empty field, drops the row. A provided
  // name that isn't in `FISCAL_FIELDS` is ignored.
  return FISCAL_FIELDS.filter(([field]) => provided.includes(field) && partner[field]).map(([field, label, codes]) => ({
    label,
    value: codes ? codes(partner[field], translate) : partner[field],
  }));
}
