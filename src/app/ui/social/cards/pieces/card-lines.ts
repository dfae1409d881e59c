import type { Pair } from '@core/server/types';
import type { Member } from '@data/directory/members.models';
import type { Office } from '@data/directory/office.models';
import { type Address, firstOf } from '@data/directory/records';
import { EMPTY } from '@ui/basics/filters/no-false.pipe';

type Region = Pick<Address, 'state_id' | 'country_id'>;

export const nameOf = (pair: Pair | undefined): string => (pair ? pair[1] : '');

/** A member's position in the current group. */
export const positionLine = (member: Pick<Member, 'current_generic_group_member_id'>): string =>
  nameOf(firstOf(member.current_generic_group_member_id)?.position_id) || EMPTY;

/** The separator follows the state also where no country does. */
export const regionLine = ({ state_id, country_id }: Region, separator = ', '): string =>
  (state_id ? state_id[1] + separator : '') + nameOf(country_id);

/** Street and city, then state and country. A "." is what people type to get past a required field. */
export function officeLines({ street, city, state_id, country_id }: Omit<Office, 'id' | 'name' | 'zip'>): string[] {
  const address = [street, city].filter(Boolean).map((part) => (part === '.' ? '' : part));
  const region = [state_id, country_id].filter(Boolean).map(nameOf);
  return [address.join(' - '), region.join(' - ')].filter(Boolean);
}
