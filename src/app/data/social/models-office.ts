/*
 * Describes an office and names the fields for its list; `id` isn't among them.
 */
import { names } from '../names';
import type { Pair, Text } from './records';

export interface Office {
  id: number;
  name: string;
  city: Text;
  country_id: Pair;
  state_id: Pair;
  zip: Text;
  street: Text;
}

export const officeListModel = names('name city country_id state_id zip street');
