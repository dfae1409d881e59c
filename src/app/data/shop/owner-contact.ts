import type { Pair } from '@core/server/types';

/** What a contact button hands to the form: the record, at most one origin, and the owner if it knows one. */
export interface ContactOpening {
  data?: { id?: number };
  gravonGenericGroup?: number;
  /** A partner's id. */
  gravonmembers?: number;
  gravonservice?: number;
  gravonOwner?: Pair;
}

/** Where a message goes. */
export interface Addressee {
  path: string;
  /** Sent beside the two texts. */
  params: object;
  /** The kind of record that the owner's id names. */
  ownerModel: 'res.partner' | 'product.template' | 'res.users';
}

const ORIGINS = [
  ['gravonGenericGroup', '/website_generic_group/crm/contact', 'res.partner'],
  ['gravonmembers', '/website_member/crm/contact', 'res.partner'],
  ['gravonservice', '/website_service/crm/contact', 'product.template'],
] as const;

/** Without an origin the message is about a product. The server takes every other id as `generic_group_id`. */
export function addresseeOf(opening: ContactOpening): Addressee {
  for (const [key, path, ownerModel] of ORIGINS) {
    if (opening[key]) return { path, ownerModel, params: { generic_group_id: opening[key], email: '' } };
  }
  return { path: '/website_social_crm/crm/contact', ownerModel: 'res.users', params: { product_id: opening.data?.id } };
}
