import { Pipe, type PipeTransform } from '@angular/core';
import type { Pair, Text } from '@core/server/types';

/** The parts of an address, as partners and groups have them. */
export interface Address {
  street?: Text;
  street2?: Text;
  city?: Text;
  state_id?: Pair;
  zip?: Text;
  country_id?: Pair;
}

/** The parts that are set, in one line; each but the country is followed by a comma. Empty without any. */
export function addressLine({ street, street2, city, state_id, zip, country_id }: Address): string {
  const parts = [street, street2, city, state_id && state_id[1], zip].filter(Boolean);
  return [...parts, country_id ? country_id[1] : ''].join(', ').trim();
}

/** `addressLine` in templates. */
@Pipe({ name: 'addressLine' })
export class AddressLinePipe implements PipeTransform {
  readonly transform = addressLine;
}
